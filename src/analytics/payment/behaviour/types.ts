import type { UnknownRecord } from "../../../shared/values/objects";

/** Pages change these with `set`, `_to` or `_pathlo_loader_cfg`. */
export interface Settings {
  _v: string;
  autoLogPv: boolean;
  /** The document event that counts as a click. */
  eventType: string;
  autoExpo: boolean;
  expoOnce: boolean;
  /** Calls back whenever exposures are to be checked. */
  expoType(check: () => void): void;
  /** An element is in view while its status lies in this range. */
  expoSection: [min: number, max: number];
  bizType: string;
  bizScenario: string;
  state: string;
  name: string;
  logLevel: string;
  /** Parameters of every record. */
  mdata: UnknownRecord;
  sysInfo: UnknownRecord;
  spmAPos: string;
  spmBPos: string;
  paramPrefix: string;
  platformType: string;
  debug: boolean;
  server: string;
  url: string;
  refUrl: string;
  sessionIdKey: string;
  clientIdKey: string;
  seedIdCfg: Record<`${"page" | "clk" | "calc" | "expo" | "syslog"}SeedId`, string> & {
    exceptionSeedId?: string;
  };
  /** Quiet period and pace of exposure lines, in milliseconds. */
  _wap_intervalEx: number;
  /** The same for merged exposures. */
  _wap_interval: number;

  role_id?: string;
  roleId?: string;
  backupUserId?: string;
  bucUserId?: string;
  refSpm?: string;
  quindarExpId?: string;
  fullURL?: string;
  version?: string;
  _spmId?: string;
  _refSpm?: string;
  ignoreNameStorage?: boolean;
  fullLinkAndChInfo?: boolean;
  _beforePackFinalData?(record: LogRecord): void;
}

/** Which visit this is, and where it came from. */
export interface Identity {
  sessionId?: string;
  clientId?: string;
  pageId?: string;
  chInfo?: string;
  lastClkSpm: string;
  /** The last click on the page before. */
  srcSpm: string;
  /** The spm a.b of the page before. */
  referSPM: string;
  referPageId?: string;
  dtRelayMonitor?: string;
  /** "<srcSpm>|<referPageId>" */
  ref?: string;
}

/** Only `actionId`, `spmId` (else `seedId`) and `param4` reach the line; `_beforePackFinalData` sees the rest. */
export interface LogRecord extends UnknownRecord {
  seedId?: unknown;
  actionId?: unknown;
  spmId?: unknown;
  /** The parameters: an object, or a string that is ready to be sent. */
  param4?: unknown;
}

/** A record after formatting. */
export type FormattedRecord = LogRecord & { spmId?: string; param4: UnknownRecord };

export type Hook = (this: BehaviourTracker, argument: UnknownRecord) => unknown;
export type BeforeHookName = "logPv" | "click" | "expo" | "set" | "send";
export type AfterHookName = "start" | "logPv" | "click" | "expo";

/** The tracker isn't ready until every plugin has called `done`. */
export type Plugin = (tracker: BehaviourTracker, done: () => void) => void;

/** How much of an element is outside the viewport on each axis: from -1 (all before it) to 1 (all after it). */
export type ViewStatus = [x: number, y: number];

export interface State {
  ready: boolean;
  started: boolean;
  pluginReady: boolean;
  /** Commands that wait for readiness, each with its name first. */
  apiCashList: [name: string, ...args: unknown[]][];
  _plugins: unknown[];
  _pluginLoadCnt: number;
  _beforeHooks: Record<BeforeHookName, Hook[]>;
  _afterHooks: Record<AfterHookName, Hook[]>;
  timeMap: Record<string, number>;
  /** By spm: its status at the last check; false once it is exposed for good. */
  expoObj: Record<string, ViewStatus | false>;
}

export interface CoreOperations {
  /** The entry for pages: runs a method, or queues it until the tracker is ready. */
  call(name: string, ...args: unknown[]): unknown;
  set(settings: unknown): void;
  get(key: string): unknown;
  config(settings: unknown): void;
  before(name: BeforeHookName, hook: Hook): void;
  after(name: AfterHookName, hook: Hook): void;
  run(settings?: unknown): void;
  start(settings?: unknown): void;
  onReady(callback: () => void): void;
  load(callback: () => void): void;
  loadPlugins(plugins: unknown): void;
  /** A function, or the name `X` of a global `voduPathloX`. */
  loadPlugin(plugin: unknown): void;
  getSysInfo(key: string): unknown;
  setSysInfo(info: unknown): void;
  time(key: string): void;
  timeEnd(key: string): number | "";
}

export interface LogOperations {
  logPv(params?: unknown): void;
  report(page?: unknown): void;
  pageState(state: unknown): void;
  setPageState(state: unknown): void;
  pageName(name: unknown): void;
  /** `spmId` may end in ":<description>". */
  click(spmId?: unknown, extra?: unknown, options?: unknown): void;
  expo(spmId?: unknown, offset?: unknown, extra?: unknown, options?: unknown): void;
  calc(seed: unknown, value: unknown, extra?: unknown): void;
  info(options: unknown): void;
  error(options: unknown): void;
}

export interface SendOperations {
  init(): void;
  remoteLog(record: unknown): void;
  /** One line at once, without common parameters. */
  send(actionId?: unknown, params?: unknown, spmId?: unknown): void;
  sendExpose(): void;
  sendMergeExpose(): void;
}

/** An spm, "" where there is none, and the element that carries its parameters. */
export interface Position {
  dom?: Element;
  spmId: string;
}

export interface ClickOperations {
  spmClickEvent(oldType?: string, newType?: string): void;
  getClickSpm(target: unknown): Position;
}

export interface ExposureOperations {
  startAutoExpo(): void;
  expoCheck(): void;
  getExpoSpmDPos(element: Element): Position;
  getExpoSpmCPos(element: Element): Position;
  _doExpo(spmId: string, dom: Element, element: Element): void;
  _getXStatus(element: Element): number;
  _getYStatus(element: Element): number;
}

/** `VoduPathlo`. Pages and plugins may add members and replace any, so methods call each other through it. */
export interface BehaviourTracker
  extends Settings,
    Identity,
    State,
    CoreOperations,
    LogOperations,
    SendOperations,
    ClickOperations,
    ExposureOperations,
    UnknownRecord {}

export type Methods<Operations> = Operations & ThisType<BehaviourTracker>;

/** The stub of a logger until its script has loaded. */
export interface LoggerStub {
  _isInit?: unknown;
  _readyToRun?: unknown;
  call(name: string, ...args: unknown[]): unknown;
}

declare global {
  interface Window {
    VoduPathlo?: BehaviourTracker | LoggerStub;
    /** Commands of scripts that ran before the tracker. */
    PathloCmdCache?: unknown;
    _pathlo_loader_cfg?: unknown;
    /** The page's timing object, which may hold settings too. */
    _to?: unknown;
    __pathlo?: { starter?: unknown };
    /** An older logger, which the tracker takes over. */
    BizLog?: LoggerStub;
    [plugin: `voduPathlo${string}`]: unknown;
  }
}
