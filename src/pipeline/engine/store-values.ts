import type {
  ElevatorEntry,
  FellowRequestInfo,
  ModuleData,
  ModuleId,
  ModuleInfo,
  PageDocument,
  PageInfo,
  SysInfo,
} from "../../pagedata/api";
import type { ComponentType } from "../../platform/components";
import type { ModuleRow } from "../../render/api";
import type { DeviceLevel } from "../../shared/apps/device-level";
import type { Foreign } from "../../shared/foreign";
import type { DrawerState } from "../rendering/cross-border/drawer/use-drawer";
import type { ModuleRows } from "../row-splitting/module-rows";

/** Every path of the store with its value: the list of what abilities share. */
export interface StoreValues extends Namespace<"env", Environment>, Namespace<"pageData", PageData> {
  /** The first screen, where the server embedded it. */
  "ssr.data": PageDocument | undefined;
  /** On the server: the classes of the page's modules. */
  "ssr.module": ClassMap;
  "ssr.isDataSsr": boolean;
  "ssr.isDocSsr": boolean;
  /** The first screen of a prerendered page, from its snapshot. */
  "prender.data": PageDocument;
  /** The page is pre-loaded and has not been opened yet. */
  "prender.isUnseen": boolean;

  moduleDefineMap: ClassMap;
  moduleRows: ModuleRows;
  "modSplit.inited": boolean;
  "modSplit.processed": (ModuleId | undefined)[];
  "floorTitle.inited": boolean;
  "floorTitle.processed": (ModuleId | undefined)[];
  /** The `fri` whose floors the navigation already has. */
  "floorTitle.fri": FellowRequestInfo | undefined;
  /** Those of earlier screens whose floors it doesn't have yet. */
  "floorTitle.missedFri": FellowRequestInfo[] | undefined;
  /** What modules have said of their titles before there was code to hear it. */
  "floorTitle.announced": CustomEvent[];
  "floorTitle.hasComponent": boolean;
  /** How many rows each block had as of the last pass, and which modules had none. */
  "floorTitle.content": string;
  "pageSpm.pvSent": boolean;
  "pageSpm.moduleExpMap": Record<string, boolean>;
  /** The first rows of the modules that came into view before the page-view step ran. */
  "pageSpm.seenBefore": ModuleRow[];
  "wakeClient.inited": boolean;
  /** The affiliate programme's script has been added. */
  "tkDF.inited": boolean;
  "blockStatus.drawerIsExpanded": boolean;
  "blockStatus.drawer": DrawerState;
  /** A row list of the page's own, and the component that holds its modules. */
  "render.customPosConfig": { posName?: string; ctnComponent?: ComponentType };
}

export type StorePath = keyof StoreValues;

/** A module's full name to its class, or whatever else it exports. */
export type ClassMap = Record<string, Foreign>;

/** Where the page runs. The environment step fills this in key by key. */
export interface Environment {
  isWeb?: boolean;
  isNode?: boolean;
  isApp?: boolean;
  isZcache?: boolean;
  /** "phone", "pc" … */
  device?: string;
  deviceLevel?: DeviceLevel;
  ignoreFirstScreenLimit?: boolean;
  /** The coming render takes over markup that the server made. */
  isHydrate?: boolean;
  isIOS?: boolean;
  isAndroid?: boolean;
  isTavrix?: boolean;
  tavrixConf?: object;
}

/** The screens so far, merged. */
export interface PageData {
  isFirstScreen: boolean;
  hasMoreModules: boolean;
  modules: ModuleInfo[];
  /** Ids of `modules`, sorted: what the next screen leaves out. */
  excludes: (ModuleId | undefined)[];
  data: ModuleData;
  /** Ids of modules whose data is still on its way; until then they are left out. */
  incomplete?: string[];
  /** Module id to the trace id of the screen that brought its data. */
  dataTraceMap: Record<string, string | undefined>;
  /** Number of the latest screen. */
  sequence: number;
  // Of the first screen
  pvuuid?: string;
  schemaVersion?: string;
  allUI?: ElevatorEntry[];
  pageInfo?: PageInfo;
  seed?: PageDocument["seed"];
  // Of the latest screen
  fri?: FellowRequestInfo;
  sysInfo?: SysInfo;
  resultValue?: PageDocument;
}

/** The path of an object and that of each of its members. */
type Namespace<Name extends string, Members> = Record<Name, Members> & {
  [Key in keyof Members & string as `${Name}.${Key}`]: Members[Key];
};
