import type { GatewayRequestParams } from "../../service/api";
import type { UnknownRecord } from "../../shared/values/objects";
import type { PageContext } from "../slots/client-options";
import type { PluginSet } from "../slots/plugins/plugin-chain";

/** The options of both entries. The services' word for fallback is "backup" or "bottom". */
export interface JoinedOptions {
  /** Go into every request. */
  params?: UnknownRecord;
  /** Send every request through the gateway, and not only those of sources that have no other way. */
  gatx?: boolean;
  gatxApiName?: string;
  /** Milliseconds; up to 100 it means seconds. */
  timeout?: number | string;
  /** Its keys name the parameters that tell a slot's fallback files apart. */
  backupParams?: UnknownRecord;
  /** Take fallbacks from the files of `backupParams`, whatever the tags say. */
  forceBackupHasParam?: boolean;
  /** A failed request fails the whole run. */
  closeBackup?: boolean;
  /** The same, and a slot's data is taken even when it reports no success. */
  closeAllBackup?: boolean;
  /** Take the fallbacks without a request. */
  directUseBackup?: boolean;
  /** Leave out the page view's id, so that the service may repeat items that the page has. */
  duplication?: boolean;
  /** Names or objects; false or "false" for none. */
  plugins?: unknown;
}

export interface ChannelOptions extends JoinedOptions {
  /** Receives the map from slot id to response. */
  callback?: (responses: UnknownRecord) => void;
  errCallback?: (error?: unknown) => void;
  url?: string;
  dataType?: string;
  dataSource?: string;
  ctx?: PageContext;
}

export interface PluginArguments {
  config: JoinedOptions;
}

interface IOOptions {
  /** For the gateway, and a source with an API of its own: that API's name. */
  url?: string;
  dataType?: string;
  params?: UnknownRecord;
  api?: string;
  timeout?: number;
  reqSource?: string;
  /** The name of the function that a JSONP response calls. */
  callback?: string;
}

/** Resolves to the map from slot id to response, or to the content of a fallback file. */
export type IO = (kind: "gatx" | "http", options: IOOptions) => Promise<unknown>;

/** What sets the build for component pages and the one for markup pages apart. */
export interface JoinedBuild extends PluginSet<PluginArguments> {
  defaultPlugins: string[];
  /** Resolves to the response's `resultValue`. */
  requestGateway(request: GatewayRequestParams): Promise<unknown>;
  requestJsonp(url: string, params: UnknownRecord, timeoutMs: number, callback?: string): Promise<unknown>;
  /** The page may choose the hosts of fallback files. */
  readsFallbackHosts: boolean;
  /** `errCallback` learns why a run failed. */
  passesErrors: boolean;
}
