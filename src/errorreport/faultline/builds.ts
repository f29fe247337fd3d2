import type { LogRecord } from "./core/log-record";
import { pageFields } from "./fields/page-fields";
import { pushFields } from "./fields/push-fields";
import { browserPaint } from "./page-view/browser-paint";
import { pageView } from "./page-view/page-view";
import type { Reporter } from "./reporter/reporter";

/**
 * Something that the reporter does besides sending records. It starts while the script runs; the function that it
 * returns is called with the page's reporter, if this copy of the script installs one.
 */
export type Feature = () => ((reporter: Reporter) => void) | undefined;

/** What sets one build of the reporter apart from the others. */
export interface Build {
  version: string;
  /** The fields that all records of a page share, in the order in which they are sent. */
  pageFields(): LogRecord;
  /** The fields that each record gets when it is pushed. */
  pushFields(): LogRecord;
  /** In the order in which they start. */
  features: Feature[];
}

export const build5622: Build = {
  version: "5.6.22",
  pageFields,
  pushFields,
  features: [pageView, browserPaint],
};
