import type { UnknownRecord } from "../../shared/values/objects";

/** Where the client keeps what all requests of a page share; by default the window. */
export interface PageContext {
  __pvuuid?: string;
  /** Parameters that win over those of every request. */
  forceDynamicParams?: UnknownRecord;
  $mosaiko?: { forceDynamicParams?: UnknownRecord };
  /** Milliseconds between the requests of `Dynamic`, and how many of them have been scheduled. */
  dynamicDataInterval?: number;
  dynamicDataCnt?: number;
}

/** The options of both entries. A page sets its defaults in `g_config.dynamicConfig`. */
export interface ClientOptions {
  params?: UnknownRecord;
  errCallback?: (error: unknown) => void;
  ctx?: PageContext;
  /** See `checkPlugins`. */
  plugins?: unknown;
  /** Leave a failed slot as it is. */
  closeBackup?: boolean;
  /** Take the slot's fallback file without asking the gateway. */
  directUseBackup?: boolean;
  /** The parameters that tell the slot's fallback files apart: their names, or a map whose keys count. */
  backupParams?: string[] | UnknownRecord;
  dataSource?: string;
  /** Milliseconds; up to 100 it means seconds. */
  timeout?: number | string;
  gatxApiName?: string;
  gatxApiVersion?: string;
  /** Further gateway options. */
  gatxConfig?: { jsonpScriptCORS?: boolean; [option: string]: unknown };
  /** For the overseas plugin, on pages that configure neither. */
  language?: string;
  regionId?: string;
  /** Only the older clients read these; see `JoinedOptions`. */
  duplication?: boolean;
  forceBackupHasParam?: boolean;
  gatx?: boolean;
}
