// What other areas may rely on of the error reporter and the monitor.

/** The error reporter `Faultline2`, or the array in which records wait until its script has loaded. */
export interface ErrorSink {
  push(record: object): unknown;
  /** Only the reporter itself has these. */
  version?: string;
  _config?: Record<string, unknown>;
  /** "PRELOAD", "NORMAL" or "INTERACT", in any letter case. */
  setMode?(mode?: string): void;
}

/** An API call, as page code reports it to the monitor. Further fields (`msg`, `c1`, …) are sent as they are. */
export interface ApiCallReport {
  url?: string;
  method?: string;
  queryString?: string | object;
  body?: unknown;
  response?: unknown;
  status?: string | number;
  /** Milliseconds. */
  spent?: number;
  [field: string]: unknown;
}

/** The page's monitor, once its script has loaded. */
export interface Monitor {
  setReady(): unknown;
  reportApi(call?: ApiCallReport): unknown;
}

interface QualityLoggerOptions {
  appname?: string;
  appName?: string;
  /** One record in this many is sent. */
  sampling?: number;
  p_sampling?: number;
  /** Names the app that shows the page, and its version. */
  appTypeVersion?: string;
}

/** The quality logger `XQtyTracker`: prints each message, and sends it through the error reporter. */
export interface QualityLogger
  extends Record<"log" | "error" | "warn", (message: unknown, subType?: string, extraData?: object) => void> {
  CATEGORY: object;
  init(options: QualityLoggerOptions): void;
  setAppName(name: string): void;
  getAppName(): string;
  setSampling(sampling: number): void;
  getSampling(): number;
  setAppTypeVersion(version: string): void;
}
