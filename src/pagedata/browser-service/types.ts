import type { FellowRequestInfo, ModuleId, PageInfo } from "../../platform/contracts/page-info";
import type { UnknownRecord } from "../../shared/values/objects";
import type { Paging, Requests } from "../client/types";
import type { ModuleData, SysInfo } from "../page-document";
import type { Screen } from "../read-document";
import type { DataTag } from "../slots/data-tag";

/** The whole page's information on its way to becoming one screen. */
export interface Draft extends Screen {
  pageInfo: PageInfo;
  data: ModuleData;
  sysInfo: SysInfo;
  fri: FellowRequestInfo;
  /** The plugins that fix the page's module list must not run (again). */
  skipPluginProcess?: boolean;
  /** Despite its name, an array. */
  removedModuleIdsMap?: ModuleId[];
  srtvReq?: SourceRequest[];
  /** Module id to tracking parameters. */
  trackMap?: Record<string, UnknownRecord>;
}

/** A tag, under the path at which it stands in `data`. */
export interface SourceRequest {
  reqkey: string;
  reqdata: DataTag;
}

/** What a caller says about a request for a screen. */
export interface ServiceParams extends Paging, Partial<Requests> {
  url?: string;
  query?: UnknownRecord;
  pageUrlParams?: UnknownRecord;
  cookie?: string | Record<string, string>;
  extParam?: string;
  /** "preview" or "maintain" in the page builder. */
  previewEnv?: string;
  /** The request was led here from another page. */
  redirectPage?: boolean;
  /** Record in the screen's `debug` what was done. */
  debug?: unknown;
  logger?: { info(message: string): void };
  // Only servers that run this code have the following.
  gatxParams?: UnknownRecord;
  backupParams?: string;
  regionID?: string;
  /** Resolves to the information of another page, which is to be shown in place of this one. */
  rewrite?(url: string, options: { isbackup: boolean; redirectPage: true }): unknown;
}

/** The same, as steps and plugins get it. Servers add what they know of the visitor. */
export interface Context extends ServiceParams {
  query: UnknownRecord;
  cookie: Record<string, string>;
  /** For an array: the map from `reqkey` to response. For a single tag its response, which is empty in a browser. */
  getResFromDataSource(requests: SourceRequest[] | DataTag): Promise<UnknownRecord>;
  [key: string]: unknown;
}

/** Changes the draft in place, or resolves to another that takes its place. */
type StepResult = Draft | void | Promise<Draft | undefined> | Promise<void>;

export type Step = (draft: Draft, context: Context) => StepResult;

/** A page switches it on in `pageInfo.plugins[name]`, and configures it with that entry's `data`. */
export interface ModulePlugin {
  name: string;
  /** "once", the default: only while the first screen fixes the page's module list. */
  runMode?: "once" | "all";
  handle(config: PluginConfig, draft: Draft, context: Context): StepResult;
}

interface PluginConfig {
  data?: UnknownRecord;
}
