/** One entry of a page's module list. */
export interface ModuleInfo {
  uuid?: string | number;
  moduleId?: string | number;
  rmcId?: string | number;
  /** Package id of the module's class. */
  fullName: string;
  name?: string;
  version?: string;
  settings?: Record<string, any>;
  modulePosition?: string;
  dataConfig?: any;
  moduleType?: string;
  spm?: string;
  abtest?: any;
  /** Position in the page's module list. */
  index?: number;
  /** Data key to where its stand-in data came from. */
  bottomStatus?: Record<string, string>;
  /** Number of rows. */
  cellLength?: number;
  [key: string]: any;
}

/** Module id to that module's data by key. A value that the page still has to fetch is a slot tag. */
export type ModuleData = Record<string, Record<string, any>>;

/** One screen of a page, as the page-data service and its stand-ins give it. */
export interface PageDocument {
  pageInfo?: Record<string, any>;
  modules?: ModuleInfo[];
  data?: ModuleData;
  seed?: { packages?: Record<string, any>; modules?: Record<string, any> };
  sysInfo?: Record<string, any>;
  pvuuid?: string;
  hasMoreModules?: boolean | string;
  /** Handed back with the request for the next screen. */
  fri?: Record<string, any>;
  allUI?: ElevatorEntry[];
  traceId?: string;
  /** "<moduleId>.<key>" of data that the service could not get. */
  failApp?: string[];
  /** "<moduleId>.<key>" of data that the service filled from its backup. */
  serverBottomApp?: string[];
  html?: string;
  isFirstScreen?: boolean | string;
  isBottomData?: boolean | string;
  isPrefetch?: boolean;
  prefetchType?: string;
  [key: string]: any;
}

/** A floor that the page's navigation can jump to. */
export interface ElevatorEntry {
  elevator: string;
  elevatorid?: string;
  sourceModuleId?: string | number;
  [key: string]: any;
}

/** A module's row: what the page lays out one below the other. */
export interface ModuleRow {
  rowId: string;
  splitResult: { rowData: any; layoutHeight?: number };
  rowIndex: number;
  moduleInfo: ModuleInfo;
  moduleClass: any;
  isFirstCell?: boolean;
  isLastCell?: boolean;
  [key: string]: any;
}

/** The id by which a module's data is found. */
export const dataModuleId = (module: Partial<ModuleInfo>) => module.uuid || module.moduleId || module.rmcId;

/** The id that a module's container on the page carries. */
export const containerModuleId = (module: ModuleInfo) => module.moduleId || module.uuid;
