import type { ElevatorEntry } from "../platform/contracts/floors";
import type { FellowRequestInfo, Flag, ModuleId, PageInfo } from "../platform/contracts/page-info";
import type { UnknownRecord } from "../shared/values/objects";

/** One screen of a page, from the page-data service, a prefetch, a fallback file or the page itself. */
export interface PageDocument {
  pageInfo?: PageInfo;
  modules?: ModuleInfo[];
  data?: ModuleData;
  /** Tells the loader where the modules' code lies. */
  seed?: UnknownRecord;
  sysInfo?: SysInfo;
  pvuuid?: string;
  hasMoreModules?: Flag;
  fri?: FellowRequestInfo;
  allUI?: ElevatorEntry[];
  traceId?: string;
  /** "<moduleId>.<key>" of data that the service could not get. */
  failApp?: string[];
  /** "<moduleId>.<key>" of data that the service filled from its own fallback. */
  serverBottomApp?: string[];
  /** The first screen as the server rendered it. */
  html?: string;
  isFirstScreen?: Flag;
  /** This is a fallback document. */
  isBottomData?: Flag;
  isPrefetch?: boolean;
  prefetchType?: string;
  gatxPrefetch?: Flag;
  /** No further screen is requested. */
  disableGetFellowScreen?: boolean;
  /** "phone", "pc" or "native". */
  device?: string;
  /** The screen's number, from 1. */
  sequence?: number;
  /** "normal", "server-bottom" (the service's own fallback) or "oss-bottom" (a fallback file). */
  resStatus?: string;
  /** Milliseconds that the app's prefetch took, and that merging the tracking data took. */
  prefetchTime?: number;
  trackProcessTime?: number;
  [key: string]: unknown;
}

/** One entry of a page's module list. */
export interface ModuleInfo {
  uuid?: ModuleId;
  moduleId?: ModuleId;
  rmcId?: ModuleId;
  /** Package id of the module's class. */
  fullName: string;
  name?: string;
  version?: string;
  settings?: UnknownRecord;
  modulePosition?: string;
  dataConfig?: unknown;
  moduleType?: string;
  spm?: string;
  abtest?: unknown;
  /** Position in the page's module list. */
  index?: number;
  /** Data key to the kind of fallback that filled it. */
  bottomStatus?: Record<string, string>;
  /** Number of rows. */
  cellLength?: number;
  [key: string]: unknown;
}

/** Module id to that module's data by key. A value that the page still has to fetch is a slot tag. */
export type ModuleData = Record<string, UnknownRecord>;

export interface SysInfo {
  serverTime?: string | number;
  /** Set in channel pages: `serverTime` was at this moment of the visitor's clock, in epoch milliseconds. */
  receivedAt?: number;
  isOrvqIntranet?: Flag;
  isBottomData?: Flag;
  [key: string]: unknown;
}

/** The id by which a module's data is found. */
export const dataModuleId = (module: Partial<ModuleInfo>) => module.uuid || module.moduleId || module.rmcId;

/** The same id as a string, as maps and lists of ids hold it; "" for a module without one. */
export const moduleKey = (module: Partial<ModuleInfo>) => String(dataModuleId(module) ?? "");

/** The id that a module's container on the page carries. */
export const containerModuleId = (module: ModuleInfo) => module.moduleId || module.uuid;

/** Takes the exposures and clicks of modules whose data names no log key of its own. */
export const generalLogKey = "/hippalon-platform.pellmar.general";
