// The hybrid layer `Orvq`: the same calls in browsers and in the group's apps. Its code is in src/service/hybrid.

/** What an operation calls back with; an `errorCode` other than 0 means that it failed. */
export interface HybridResult {
  /** 1: no such operation here. 3: the device or the app did not do what was asked. */
  errorCode?: number;
  errorMessage?: string;
  [key: string]: unknown;
}

export type HybridCallback<Result = HybridResult> = (result: Result) => void;

/** Ends a watch; 0 when the browser lacks the feature, "pre_…" when the layer was not ready yet. */
export type WatchId = number | string;

export interface AppOpenOptions {
  url: string;
  /** The Android app's package name. */
  pkg?: string;
  useIntent?: boolean;
  useWindowOpen?: boolean;
  /** A longer gap between two frames, in ms, means that the page was hidden. */
  rafTimeout?: number;
  /** After so many ms the app counts as not opened. */
  timeout?: number;
}

export interface HybridGatewayParams {
  api: string;
  v?: string;
  data?: Record<string, unknown>;
  /** In milliseconds. */
  timeout?: number;
  /** Aliases of `data` and `timeout`. */
  param?: Record<string, unknown>;
  timer?: number;
  /** Turn integers and booleans that arrive as strings into their values. */
  isFormatString?: boolean;
  [option: string]: unknown;
}

export interface ShakeOptions {
  sensitivity?: number;
  /** The time between two checks, in ms. */
  frequency?: number;
  /** The pause after a shake, in ms. */
  callbackDelay?: number;
}

export type Vector = Record<"x" | "y" | "z", number>;

interface MotionResult extends HybridResult {
  acceleration?: Record<keyof Vector, number | null>;
  accelerationIncludingGravity?: Vector;
}

type Operation = (callback?: HybridCallback) => void;
type OperationWith<Options = object> = (options: Options, callback?: HybridCallback) => void;
type ClearWatch = OperationWith<WatchId>;
type PositionCallback = HybridCallback<GeolocationPosition | HybridResult>;

interface Sensor<Options = object, Result = HybridResult> {
  watch(options: Options | undefined, callback: HybridCallback<Result>): WatchId;
  clearWatch: ClearWatch;
}

/** Operations with a web implementation, which an app may replace. */
interface WebOperations {
  app: { open: OperationWith<string | AppOpenOptions> };
  /** `duration` is in ms. */
  toast: OperationWith<string | { text: string; duration?: number }>;
  setTitle: OperationWith<string | { text: string }>;
  pushWindow(
    target: string | { url: string },
    callback?: HybridCallback,
    options?: { nativeOpen: boolean },
  ): void;
  popWindow(options?: object, force?: boolean): void;
  autoPushWindow: { open(force?: boolean): void; close(): void };
  login: Operation;
  isLogin: Operation;
  gatx: OperationWith<HybridGatewayParams>;
  h5TradePay: OperationWith<Record<string, unknown>>;
  scanCode: OperationWith;
  share: OperationWith & { type: Record<string, number> };
  network: { getType: Operation; watch(callback: HybridCallback): WatchId; clearWatch: ClearWatch };
  geolocation: {
    getCurrentPosition(options?: PositionOptions, callback?: PositionCallback): void;
    watchPosition(options?: PositionOptions, callback?: PositionCallback): WatchId;
    clearWatch: ClearWatch;
  };
  /** The duration is in ms. */
  vibration: { vibrate: OperationWith<number | { duration: number }> };
  audio: Record<"pause" | "resume" | "stop", OperationWith<number>> & {
    play(sound: string | { url: string; loop?: boolean }, callback?: HybridCallback): { soundId: number };
  };
  motion: Sensor<object, MotionResult>;
  orientation: Sensor;
  shake: Sensor<ShakeOptions> & {
    watchByMotion: Sensor<ShakeOptions>["watch"];
    clearMotionWatch: ClearWatch;
  };
  visibility: {
    getState(callback: HybridCallback<string>): void;
    watch(callback: HybridCallback<string>): WatchId;
    clearWatch(...args: unknown[]): void;
  };
}

/** Operations that only apps have; elsewhere they call back with `errorCode` 1. */
interface AppOperations
  extends Record<"showTitle" | "hideTitle" | "hideLoading" | "getUtdid", Operation>,
    Record<"showLoading" | "popTo" | "tradePay" | "setNavShare" | "photo", OperationWith> {
  calendar: Record<"add" | "remove" | "check", OperationWith>;
  contacts: Record<"get" | "find", OperationWith> & Record<"askAuth" | "getAuthStatus", Operation>;
  blow: { watch: Sensor["watch"]; clearWatch: Operation };
  call(name: string, params: object, callback?: HybridCallback): void;
  callBreezel: AppOperations["call"];
  /** What `scanCode` builds on in some apps. */
  scan?: OperationWith;
}

interface Product {
  name: string;
  version: string;
  [flag: `is${string}`]: boolean | undefined;
}

export interface HybridEnvironment {
  /** Has one of the flags `isWindowsPhone`, `isAndroid`, `isIOS`, and another for the kind of device. */
  os: Product;
  /** Has the flag "is" + name, and `isWebview` inside an app. */
  browser: Product;
  urlParams: Record<string, string>;
  /** The group's app that shows the page, its code in lower case; empty strings elsewhere. */
  orvqapp: { name: string; version: string };
}

export interface HybridPlatform {
  detect(userAgent: string): boolean;
  /** The URLs of the bridge scripts, which add the app's own implementations. */
  res: string[];
}

/** One flag for each app; at most one is true, except that `isLumeria2` implies `isLumeria`. */
type PlatformFlag =
  | "isSkyvale"
  | "isCoinvera"
  | "isLumeriaPad"
  | "isLumeria"
  | "isLumeria2"
  | "isVndqlmr"
  | "isVendaro"
  | "isOrvqbulkora"
  | "isVendaroPad"
  | "isSvmo"
  | "isPakkit"
  | "isCashora"
  | "isNestivo"
  | "isBreezel";

export type HybridListener = (orvq: Hybrid) => void;

export interface Hybrid extends WebOperations, AppOperations, Record<PlatformFlag, boolean> {
  version: string;
  ua: string;
  env: HybridEnvironment;
  appinfo: { name?: string; ver?: string; engine?: string; engineVer?: string };
  /** True outside of apps. */
  isWeb: boolean;
  isIOS: boolean;
  isAndroid: boolean;

  /** Adds implementations where there are none yet: one at a path such as "audio.play", or an object of them. */
  reg(path: string, factory: (orvq: Hybrid) => unknown): void;
  reg(factory: (orvq: Hybrid) => object | undefined): void;
  /** Lets `rewrite` change the arguments of every call of an operation. */
  regProxy(path: string, rewrite: (args: unknown[]) => unknown[]): void;
  /** Calls back once all operations are in place; at once when they already are. */
  ready(listener: HybridListener): void;
  callAfterReady(path: string, ...args: unknown[]): void;
  /** The operation with a promise in place of its callback; a result with an `errorCode` rejects it. */
  promisify(
    operation: string | ((...args: never[]) => unknown),
  ): ((...args: unknown[]) => Promise<HybridResult | undefined>) | undefined;
  loadPlugins(url: string, onReady?: HybridListener): void;

  event: {
    add(name: string, listener: HybridListener): void;
    /** Without a listener, removes all of the event's. */
    remove(name: string, listener?: HybridListener): void;
    trigger(name: string): void;
  };
  _store: {
    set(id: WatchId, value: unknown): WatchId;
    set(value: unknown): number;
    get(id: WatchId): unknown;
    remove(id: WatchId): void;
  };
  _getCUID(): number;
  /** Reads a dotted path or, given a value, writes it. */
  _resolvePath(path: string, root?: object, value?: unknown, keepExisting?: boolean): unknown;
  _versionCompare(a: string, b: string): -1 | 0 | 1;
  _noSuchApi(callback?: unknown): void;
  _loadScripts(urls: string[], onDone: () => void, charset?: string): void;

  _config: { platform: Record<string, HybridPlatform> };
  /** The bridge scripts of the app that shows the page. */
  cfgres?: string[];
  _finDetectPlatform?: boolean;
  _isInit?: boolean;
  _isReady?: boolean;
  _isLoadingGatxJS?: boolean;
  /** Defined by a bridge script that holds back the queued calls until its app is ready. */
  _ready?(onReady: () => void): void;
}
