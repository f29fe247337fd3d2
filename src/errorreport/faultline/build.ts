import type { BridgeFinder } from "./container/bridge";
import type { DeviceQuery } from "./container/device-info";
import type { LogRecord } from "./core/log-record";
import type { PushRules } from "./reporter/push-rules";
import type { Reporter } from "./reporter/reporter";
import type { UploadForm } from "./uploads/upload-forms";

/**
 * Something that the reporter does besides sending records. It starts while the script runs; the function that it
 * returns is called with the page's reporter, if this copy of the script installs one.
 */
export type Feature = () => ((reporter: Reporter) => void) | undefined;

/** What sets one build of the reporter apart from the others. */
export interface Build {
  version: string;
  /** When the navigation started, in epoch milliseconds. */
  navigationStart(): number;
  /** The fields that all records of a page share, in the order in which they are sent. */
  pageFields(): LogRecord;
  /** The container test. */
  findBridge: BridgeFinder;
  /** What it asks the app container while the script runs. */
  deviceQueries: DeviceQuery[];
  push: PushRules;
  rejectionRecord(reason: unknown): LogRecord;
  upload: UploadForm;
  /** Sets of methods that its instances have besides those of the core. */
  operations: object[];
  /** In the order in which they start. */
  features: Feature[];
  /** A page can hold records back while it is prerendered. */
  hasModes?: true;
  /** A performance mark that is set again stays where it was. */
  keepsFirstMark?: true;
  /** Begins the debug messages about invalid records. */
  messagePrefix?: string;
}
