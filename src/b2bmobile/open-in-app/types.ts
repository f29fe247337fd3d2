import type { Page } from "../common/page";

export interface WidgetConfig {
  enabled?: boolean;
  /** The deep link that it opens. */
  targetUrl?: string;
  /** A failed attempt goes on to the store. */
  hasInstall?: boolean;
  content?: string;
}

export interface DialogConfig extends WidgetConfig {
  /** "WEAK", "MEDIUM", or anything else for the standard dialog. */
  level?: string;
  titleContent?: string;
  buttonContent?: string;
  appIcon?: string;
  /** Screenshots of the app. */
  iconList?: string[];
}

export interface ButtonConfig extends WidgetConfig {
  cssStyle?: string;
}

export interface AutoEvokeConfig extends WidgetConfig {
  /** "AFTER_DOM_LOADED" waits for the window's load event. */
  executionTime?: string;
  /** How many attempts of a session may go on to the store. */
  maxExecutionCount?: number;
}

export interface EvokeConfig {
  /** "locationHref", "alink" or "iframe". */
  method: string;
  /** How long an attempt waits for the app to take over, in milliseconds. */
  timeout: number;
  appStoreUrl: string;
  /** The URL of each Android store step. The bare Play Store URL means that the step builds its own. */
  androidDownloadInfo: { googleSchema: string; androidPlaySchema: string; appLink: string };
  /** Taps on the page's app elements open the app. */
  evokeByLinks: boolean;
  showDialog: boolean;
  showButton: boolean;
  /** The click id. */
  uuid: string;
  pageId: string;
  list_awaken: WidgetConfig;
  wap_auto_evoke: AutoEvokeConfig;
  wap_force_dialog?: DialogConfig;
  wap_cornerbanner?: ButtonConfig;
  wap_bottom_banner?: ButtonConfig;
  useDynamicLinkForMarket?: boolean;
}

export interface CallOptions extends Partial<EvokeConfig> {
  targetUrl?: string;
  /** The entry point. */
  ck?: string;
  hasInstall?: boolean;
  callBack?: { success?(): void; fail?(): void };
}

/** The configuration with a call's options on top. */
export type CallView = EvokeConfig & CallOptions;

export interface EvokeAttempt {
  /** The link as it is opened. */
  targetUrl: string;
  method: string;
  timeout: number;
  ck?: string;
}

export type AndroidInstallType = "googlePlaySchema" | "androidPlaySchema" | "androidAppLink";

export interface InstallAttempt {
  targetUrl: string;
  isAndroid: boolean;
  androidInstallType?: AndroidInstallType;
  ck?: string;
}

/** Each event with its payload. Those with `never` can be subscribed to, but don't happen. */
export interface LifecycleEvents {
  start: EvokeConfig;
  precheck: EvokeConfig;
  ready: EvokeConfig;
  determineTargetURL: never;
  setEvokeParam: never;
  evoke: EvokeAttempt;
  evokeSuccess: EvokeAttempt;
  beforeEvokeFail: never;
  evokeFail: EvokeAttempt;
  beforeInstall: CallView;
  install: InstallAttempt;
  installSuccess: InstallAttempt;
  installFail: InstallAttempt;
}

/** `$gourd` */
export interface Gourd {
  init(config?: Partial<EvokeConfig>): void;
  getMergeConfig(options?: CallOptions): CallView;
  setConfig(options?: Partial<EvokeConfig>): void;
  /** Does nothing before `init`. After it, a "ready" handler is called at once, without a payload. */
  on<Name extends keyof LifecycleEvents>(name: Name, handler: (payload: LifecycleEvents[Name]) => void): void;
  /** Throws before `init`. */
  callApp(options?: CallOptions): void;
}

export type Plugin = (gourd: Gourd, page: Page) => void;
