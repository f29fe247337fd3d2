import type { LogRecord } from "../monitoring/log-record";
import type { PluginEntry } from "./plugin-contract";

/** How a page sets up its reporter. Each option is also a member of the reporter, where `setConfig` changes it. */
export interface VigiloOptions {
  /** The id under which the page is monitored, and one below it. */
  bid?: string;
  cid?: string;
  /** The visitor, when the page knows who it is. */
  uid?: string;
  /** The page's release. */
  rel?: string;
  /** The device, when the page knows it. */
  utdid?: string;
  /** Prints what the reporter does to the console. */
  debug?: boolean;
  /** Delays errors and API calls by three seconds, so that they are sent together. */
  delay?: boolean;
  /** Which collector: "cn", "intl", "nuxel" or "er". */
  cluster?: string;
  /** A URL that replaces the cluster's collector. */
  gateway?: string;
  /** The share of records that is sent, for those without a rate of their own. */
  sampleRate?: number | string;
  plugins?: (string | PluginEntry)[];
  /** Where plugins are loaded from. */
  cdn?: string;
  /** The page is a single-page application. */
  spa?: boolean;
  /** Monitors also where the group's browser does so itself. */
  ignoreK7HA?: boolean;
  /** Lets the group's browser send records and look for blank pages. */
  useNativeCH?: boolean;
  /** Sends several records in one beacon. */
  supportBeaconBody?: boolean;
  /** Milliseconds after which a new session begins. */
  maxSessDuration?: number;
  /** Sends a page view at the start. */
  immediatePV?: boolean;
  /** The parameters to request from the group's browser, two letters each. */
  browzo_param_str?: string;
  /** Sees each record before it is sent, and drops it by returning `false`. */
  beforeSend?(record: LogRecord): unknown;
  /** Flushes the queue at unload, even if the reporter never got ready. */
  clearBeforeunload?: boolean;
  /** The page is prerendered, and will call `prerenderCommit` when it is shown. */
  prerender?: boolean;
}

const noPlugins: (string | PluginEntry)[] = [];

export const defaults = {
  bid: "",
  cid: "",
  uid: "",
  rel: "",
  debug: false,
  delay: true,
  gateway: "",
  plugins: noPlugins,
  cdn: "",
  spa: false,
  ignoreK7HA: false,
  useNativeCH: true,
  supportBeaconBody: true,
  maxSessDuration: 8 * 60 * 60_000,
  immediatePV: true,
  browzo_param_str: "prveosfrnwutmisv",
  clearBeforeunload: true,
  prerender: false,
} satisfies VigiloOptions;
