import { browserPaint } from "./browser-paint";
import { momentFields } from "./moment-fields";
import { pageFields } from "./page-fields";
import { pageView } from "./page-view";
import type { Reporter } from "./reporter";
import type { LogRecord } from "./senders";

/**
 * Something that the reporter does besides sending records. It begins while the script runs; what it returns
 * goes on with the page's new reporter.
 */
export type Feature = () => ((reporter: Reporter) => void) | undefined;

/** What sets one build of the reporter apart from the others. */
export interface Build {
  version: string;
  /** The fields that all records of a page share, in the order in which they are sent. */
  pageFields(): LogRecord;
  /** The fields that each record gets when it is pushed. */
  momentFields(): LogRecord;
  /** In the order in which they start. */
  features: Feature[];
}

export const build5622: Build = {
  version: "5.6.22",
  pageFields,
  momentFields,
  features: [pageView, browserPaint],
};
