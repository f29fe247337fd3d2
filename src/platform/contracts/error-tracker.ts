// The error tracker `Tracker` as pages see it. Its code is in src/errorreport/tracker.

import type { Foreign } from "../../shared/foreign";

/** Every field is sent, except `code`, `base`, `sampleRate` and `oncePerSession`. */
export interface TrackerRecord {
  /** 1 script error, 2 API call, 3 page timing, 4 failed resource, 11 page log, 12 failure of a plugin. */
  code?: number;
  /** Default: the code. */
  type?: number | string;
  msg?: unknown;
  page?: string;
  /** The log path. */
  base?: string;
  sampleRate?: number;
  oncePerSession?: boolean;
  ignoredQueries?: string[];
  [field: string]: unknown;
}

export type TrackerPlugin = (tracker: ErrorTracker, ...options: Foreign[]) => void;

export interface TrackerOptions {
  /** The project; nothing is sent without one. */
  pid?: string;
  /** The share of script errors that is sent. */
  sampleRate?: number;
  uidResolver?(): unknown;
  releaseResolver?(): unknown;
  uaParser?(userAgent: string): unknown;
  /** Returns false to drop the record, or an object to replace it. */
  beforeLog?(record: TrackerRecord): unknown;
  /** Records whose `msg` or `page` matches are not sent. */
  msgWhitelist?: RegExp | string;
  msgWhiteList?: RegExp | string;
  urlWhitelist?: RegExp | string;
  urlWhiteList?: RegExp | string;
  oncePerSession?: boolean;
  consoleDisplay?: boolean;
  ignoreScriptError?: boolean;
  resourceError?: boolean;
  resourceErrorSampleRate?: number;
  useSendBeacon?: boolean;
  ignoredQueries?: string[];
  /** Records wait until all these options are set. */
  requiredFields?: string[];
  plugins?: [plugin: TrackerPlugin | undefined, ...options: unknown[]][];
  /** Share the options with later instances. */
  global?: boolean;
  debug?: boolean;
  hotPatch?: boolean;
  isNatyx?: boolean;
  natyxFetch?: { fetch(request: { method: string; type: string; url: string }): void };
  /** Gets each record's URL, and sends it itself. */
  fetchCallBack?(url: string): void;
  protocol?: string;
  [option: string]: unknown;
}

export interface ErrorTracker {
  VERSION: string;
  PATCH_VERSION?: string;
  pid?: string;
  log(message: string | TrackerRecord, extra?: TrackerRecord): void;
  logError(error: unknown, extra?: TrackerRecord): void;
  captureMessage: ErrorTracker["log"];
  captureException: ErrorTracker["logError"];
  config(pid: string | TrackerOptions, options?: TrackerOptions): this;
  install(): this;
  uninstall(): this;
  addPlugin(plugin: TrackerPlugin, ...options: unknown[]): this;
  getFetchProtocol(): string;
  /** Prints in debug mode. */
  _notice(message: unknown, ...details: unknown[]): void;
}

export interface ErrorTrackerClass {
  new (options?: TrackerOptions): ErrorTracker;
  (options?: TrackerOptions): ErrorTracker;
  /** Gives the global `Tracker` its earlier value back. */
  noConflict(): ErrorTrackerClass;
}
