import type { LogRecord } from "../monitoring/log-record";
import type { ObslyReporter } from "./reporter";

/** Watches one kind of event. The reporter is its receiver as well as its first argument. */
export interface ObslyPlugin<Options = never> {
  (reporter: ObslyReporter, options?: Options): void;
  pluginId?: string;
}

export type PluginEntry = [plugin: ObslyPlugin, options?: object];

/** Each option is also a member of the reporter, where `setConfig` changes it. */
export interface ObslyOptions {
  /** The id under which the page is monitored, one below it, and its release. Default: the `obsly-…` meta tags. */
  bid?: string;
  cid?: string;
  rel?: string | (() => string);
  /** The visitor, when the page knows who it is. */
  uid?: string | (() => string);
  /** Prints what the reporter does to the console. Read once. */
  debug?: boolean;
  plugins?: PluginEntry[];
  /** Counts every navigation within the page as a page view. */
  spa?: boolean;
  /** Which collector: "cn" or "intl". */
  cluster?: string;
  /** Only `diagnose` asks for it. Plugins have rates of their own. */
  sampleRate?: number | string;
  /** In the group's browser, sends nothing but the page's own categories. */
  onlyCustom?: boolean;
  /** Stays silent inside the payment app's mini-programs. */
  blockCoinveraMiniAppWebview?: boolean;
  /** Sees each record before it is completed. Returns `false` to drop it, or another record. */
  beforeSend?(record: LogRecord): unknown;

  // These four are on unless they are `false`.
  /** Delays errors and API calls by three seconds, so that they are sent together. */
  delay?: boolean;
  /** Drops the errors of cross-origin scripts, of which browsers reveal nothing. */
  ignoreScriptError?: boolean;
  /** Discards what is due while the page is hidden. */
  checkHidden?: boolean;
  supportBeaconBody?: boolean;
}
