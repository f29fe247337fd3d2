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
  /** Holds errors and API calls for three seconds, so that they leave together. */
  delay?: boolean;
  /** Which collector: "cn", "intl", "nuxel" or "er". */
  cluster?: string;
  /** An address that stands before all collectors. */
  gateway?: string;
  /** The share of records that is sent, for those that don't say it themselves. */
  sampleRate?: number | string;
  plugins?: (string | PluginEntry)[];
  /** Where plugins are loaded from. */
  cdn?: string;
  /** The page changes its address without loading anew. */
  spa?: boolean;
  /** Monitors also where the group's browser does so itself. */
  ignoreK7HA?: boolean;
  /** Lets the group's browser send records and look for blank pages. */
  useNativeCH?: boolean;
  /** Sends several records in one beacon. */
  supportBeaconBody?: boolean;
  maxSessDuration?: number;
  /** Sends a page view at the start. */
  immediatePV?: boolean;
  /** What the group's browser is asked to tell of itself, a letter or two for each thing. */
  browzo_param_str?: string;
  /** Sees each record before it is sent, and can say no with `false`. */
  beforeSend?(record: LogRecord): unknown;
  /** Sends what there is when the page is left, even if it never got ready. */
  clearBeforeunload?: boolean;
  /** The page is rendered before anyone looks at it. */
  prerender?: boolean;
}

export const defaults = {
  bid: "",
  cid: "",
  uid: "",
  rel: "",
  debug: false,
  delay: true,
  gateway: "",
  plugins: [] as (string | PluginEntry)[],
  cdn: "",
  spa: false,
  ignoreK7HA: false,
  useNativeCH: true,
  supportBeaconBody: true,
  maxSessDuration: 28_800_000,
  immediatePV: true,
  browzo_param_str: "prveosfrnwutmisv",
  clearBeforeunload: true,
  prerender: false,
} satisfies VigiloOptions;
