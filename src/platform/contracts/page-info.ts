// What the page builder says of a page. It arrives with the first screen, and modules read it in `$mosaiko`.

/** The services send many switches as the strings "true" and "false". */
export type Flag = boolean | string;

export type ModuleId = string | number;

export interface PageInfo {
  /** Site and page in the tracking position. */
  spma?: string;
  spmb?: string;
  gvlqPageName?: string;
  schemaVersion?: string;
  campaignPageId?: string;
  path?: string;
  theme?: PageTheme | null;
  /** Switches of this one page. */
  customConfig?: Record<string, unknown>;
  plugins?: Record<string, { enable?: Flag; data?: Record<string, unknown> } | undefined>;
  /** "over" once the campaign has ended; visitors are then sent to `offlineUrl`. */
  pageStatus?: string;
  offlineUrl?: string;
  ignoreOfflineStatus?: Flag;
  popBeforeOpenOffline?: Flag;
  /** Settings of the campaign that the page belongs to. */
  $act?: { offlineUrl?: string; [key: string]: unknown };
  $pageConfig?: { type?: string; [key: string]: unknown };
  enableSmartAmount?: Flag;
  jumbrelConfig?: Record<string, unknown>;
  fri?: FellowRequestInfo;
  __pvuuid?: string;
  [key: string]: unknown;
}

export interface PageTheme {
  backgroundColor?: string;
  backgroundImageUrl?: string;
  backgroundPosition?: string;
  [key: string]: unknown;
}

/** `fri`: comes with each screen and goes back with the request for the next. */
export interface FellowRequestInfo {
  /** All the page's modules, in their order. */
  moduleIdList?: ModuleId[];
  /** What this screen changes in the floor navigation. */
  allUIUpdates?: {
    add?: { elevator?: string; floorTitle?: string; elevatorid?: string }[];
    remove?: string[];
  };
  [key: string]: unknown;
}

/** `$mosaiko`: the page information, over whatever the page put there before. */
export interface PageInfoMirror extends PageInfo {
  uuid?: ModuleId;
  moduleId?: ModuleId;
  /** Added to every slot request, over the request's own. */
  forceDynamicParams?: Record<string, unknown>;
  /** Every slot is filled from its fallback file. */
  forceWholePageUseBackup?: boolean;
  /** The page's hook before each slot request of the page-data client; it may change the options. */
  dynamic?: { preMiddleWare?(request: { config: object }, start: () => void): void };
}

/** `__pageSettings` of the cross-border mall's pages. */
export interface PageSettings {
  multiBlockConfig?: { headerModIdList?: ModuleId[]; [key: string]: unknown };
  [key: string]: unknown;
}
