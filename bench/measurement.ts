import type { Browser } from "playwright";
import type { Marketplace } from "../devserver/marketplace.ts";

export interface Measurement {
  title: string;
  run(bench: {
    /** Serves the pages; the browser finds them under their production URLs. */
    marketplace: Marketplace;
    browser: Browser;
  }): Promise<Row[]>;
  /** What a reader has to know to judge the numbers. */
  notes: string;
}

/** Values by the titles of their columns. */
export type Row = Record<string, string | number>;
