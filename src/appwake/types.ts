// What the wake-up library exchanges with the server, with pages and with its plugins.
import type { GatewayResponse } from "../platform/contracts/gateway";
import type { Flag } from "../platform/contracts/page-info";

/** Values stand in URLs as they are: whoever sets one encodes it. */
export type Params = Record<string, string | number | boolean | undefined>;

export interface TargetApp {
  name: string;
  /** The app's scheme, and what follows it in a link. */
  protocol: string;
  path: string;
  /** Host and path of its universal link; may be empty. */
  ulkPath: string;
  /** Where that link takes a visitor who lacks the app. */
  ulkRedirect?: string;
  /** The parameter that carries the page to open. */
  targetUrlKey: string;
  androidPkgName: string;
  /** Matches the user agent of the app's own web view. */
  uaRegex?: string;
  /** The link that the app looks for on the clipboard. */
  dpsProtocol?: string;
  dpsPath?: string;
  dpsTargetUrlKey?: string;
  appDownLoadUrl?: string;
  cnName?: string;
  iconUrl?: string;
  openUiConfig?: { bgColor?: string; text?: string };
  fixedParamsJson?: string;
  /** Keys of the page's query that go into the link. */
  protocolPassParams?: string[];
}

export type OpenType = "scheme" | "ulk" | "intent" | "miniapp" | "breezel" | "wxb";
export type OpenMethod = "location" | "alink" | "iframe" | "miniapp" | "breezel" | "wxb";

/** Action 2 leads to `url`, 3 there with the target appended; 4 is the share code. */
export interface FailoverEntry {
  action?: string | number;
  url?: string;
}

/** `openAppConfigDTO`: the server's configuration for a star id. */
export interface OpenAppConfig {
  autoOpen?: Flag;
  autoTargetUrl?: string;
  /** In milliseconds. */
  timeout?: string | number;
  popAfterAutoOpenFail?: Flag;
  targetApp?: TargetApp;
  pageConfig?: { openUiConfig?: { openWidgets?: unknown } };
  /** All but the last are JSON. */
  extra?: {
    shortlinkUlkConfig?: string;
    prefetchAllowlist?: string;
    sdkConfig?: string;
    loginAllowlist?: string[];
  };
  failover?: { manualOpen?: FailoverEntry; ulk?: FailoverEntry };
  serverParams?: Params;
  /** Keys of the page's query that go into the target's. */
  urlPassParams?: string[];
  shortlinkUlkUrl?: string;
  adaptiveData?: Partial<
    Record<"auto" | "manual", { type?: OpenType; method?: OpenMethod; cbmqGid?: string }>
  >;
  clipboardCnt?: string;
  disableClipboard?: Flag;
  fallbackFailUrl?: string;
}

export interface ConfigResponseData {
  openAppConfigDTO?: OpenAppConfig;
}

/** What `getConf` returns: the server's configuration over what the page knows. */
export interface Config extends OpenAppConfig {
  platform: string;
  platform_version: string;
  cbmq_sid: string;
  enableUlk: boolean;
  activity_id: string | null;
  star_id?: string;
  ctvz_fl_src: string;
  cbmq_gid: string[];
  request_success?: boolean;
}

/** Keys of the configuration override it for one attempt. */
export interface CallOptions extends Omit<OpenAppConfig, "targetApp"> {
  targetUrl?: string;
  /** A whole app, or the name of a built-in one. */
  targetApp?: TargetApp | string;
  /** Goes into the attempt's records. */
  trigger?: string;
  cbmqGid?: string;
  /** Launch through WeChat's bridge. */
  useWxb?: boolean;
  extraProtocolParams?: Params;
  /** Replaces the library's handling of a failure. */
  fallback?(context: EvokeContext): void;
  /** Called in place of opening when the gateway has turned the configuration request away. */
  trafficLimit?(): void;
}

export interface Call extends CallOptions {
  isAuto: boolean;
}

/** A call merged into a copy of the configuration. */
export interface EvokeRequest extends Omit<Config, "targetApp">, Call {
  targetApp: TargetApp;
}

/** One attempt to open an app. */
export interface EvokeContext
  extends Pick<
    OpenAppConfig,
    "popAfterAutoOpenFail" | "failover" | "fallbackFailUrl" | "disableClipboard" | "clipboardCnt"
  > {
  isAuto: boolean;
  /** The target app's name. */
  callTarget: string;
  trigger?: string;
  type: OpenType;
  callMethod: OpenMethod;
  package: string;
  protocol: string;
  path: string;
  appDownLoadUrl?: string;
  evokeExtraParams: OpenAppConfig["extra"];
  finalTargetUrl: string;
  /** In milliseconds. */
  timeout: number;
  params: Params;
  preventDefault(): void;
  isPrevent(): boolean;
  /** The link that opens the app. */
  toString(): string;
}

/** What plugins can listen to, each with its argument. */
export interface PluginEvents {
  start: undefined;
  setRequest: Config;
  precheck: Config;
  getResponse: Config;
  /** Its handlers return the URL to go on with. */
  determineTargetURL: string;
  setEvokeParam: EvokeContext;
  evoke: EvokeContext;
  evokeSuccess: EvokeContext;
  beforeEvokeFail: EvokeContext;
  evokeFail: EvokeContext;
}

export type AttemptEvent = "evoke" | "evokeSuccess" | "beforeEvokeFail" | "evokeFail";
/** What pages can listen to; their handlers get no argument. */
export type BusinessEvent = "ready" | AttemptEvent;

export type PluginOn = <Name extends keyof PluginEvents>(
  name: Name,
  handler: (argument: PluginEvents[Name]) => unknown,
) => void;

export interface ShareCodeClick extends Pick<CallOptions, "trigger" | "targetUrl" | "useWxb"> {
  onMaskClose?(): void;
}

export type RuleFunction = "rEvokeVNDQCode:evokeClick" | "rVNDQCodeMask:showVNDQCodeMask";

/** `$cbmq` as soon as the script has run. */
export interface LoadedLibrary {
  init(options?: { autoTargetUrl?: string; protocolParams?: Params }): void;
  getConf(key?: string): unknown;
  setCbmqGid(id: string): void;
  resetCbmqGid(): void;
}

/** `$cbmq` while plugins are applied. Afterwards `on` takes business events. */
export interface PluginHost extends LoadedLibrary {
  on: PluginOn;
  callApp(options?: CallOptions): void;
  callFn(name: RuleFunction, argument?: ShareCodeClick): void;
}

export type Plugin = (cbmq: PluginHost) => void;

export interface GroupIds {
  sdkModeGid?: string;
  evokeUIGid?: string;
  afPOPGid?: string;
  sidebarGid?: string;
}

/** What the core and the plugins, which are separate scripts, share. */
export interface SharedValues {
  star_id?: string;
  gidConfig?: GroupIds;
  /** Set in `precheck`, it ends the configuration stage. */
  block?: boolean;
  /** The share code that was fetched after a failed attempt, and that there is one. */
  vnroCode?: string;
  manualFailVCode?: boolean;
}

declare global {
  interface Window {
    $cbmq?: LoadedLibrary;
    $cbmq_config_plugins?: Plugin[];
    $cbmqGlobalConfig?: { get(): SharedValues; set(values: SharedValues): void };
    /** The host writes these three in front of the script. */
    $cbmq_er_info?: { gatxResult?: string; gatxErrInfo?: GatewayResponse };
    orvq_cbmq_config?: { cbmq_gid?: string; enable_ulk?: unknown };
    $cbmq_evoke_er_config?: GatewayResponse<ConfigResponseData>;
    WeixinJSBridge?: {
      invoke(command: string, params: object, onDone: (result?: { err_msg?: string }) => void): void;
    };
    /** Risk control's collector; it needs a moment before it has a value. */
    riskUA?: { getUA(): string };
  }
  interface Navigator {
    getBattery?(): Promise<{ level: number }>;
  }
}
