/** What an operation answers; an `errorCode` other than 0 says that it has not done its work. */
export interface Result {
  /** 1: there is no such operation here. 3: the device or the app did not do as hoped. */
  errorCode?: number;
  errorMessage?: string;
  [key: string]: any;
}

export type Callback = (result: any) => void;

type Operation = (...args: any[]) => any;

/** The implementations of some operations, by name; families of them in objects of their own. */
export type Implementations = Record<string, any> | undefined;

export interface Environment {
  /** With one of the flags `isWindowsPhone`, `isAndroid`, `isIOS`, and more for the kind of device. */
  os: { name: string; version: string; [flag: string]: string | boolean };
  /** With the flag "is" + name; `isWebview` where an app shows the page. */
  browser: { name: string; version: string; [flag: string]: string | boolean };
  urlParams: Record<string, string>;
  /** The group's app that shows the page, its code in lower case; empty texts elsewhere. */
  orvqapp: { name: string; version: string };
}

export interface Platform {
  detect(userAgent: string): boolean;
  /** The bridge scripts, which put the app's own implementations on the layer. */
  res: string[];
}

/** `Orvq`, the page-wide layer. Every operation calls back with a {@link Result}. */
export interface Hybrid {
  version: string;
  ua: string;
  env: Environment;
  appinfo: { name?: string; ver?: string; engine?: string; engineVer?: string };
  /** True outside of apps. An app's own flag is "is" + its key: `isVendaro`, `isLumeria`. */
  isWeb: boolean;
  isIOS: boolean;
  isAndroid: boolean;

  /** Adds implementations where there are none yet; those of a `path` such as "audio.play" alone, or several. */
  reg(path: string, factory: (orvq: Hybrid) => unknown): void;
  reg(factory: (orvq: Hybrid) => Implementations): void;
  /** Lets `rewrite` change the arguments of every call of an operation. */
  regProxy(path: string, rewrite: (args: any[]) => any[]): void;
  /** Calls back once all operations are in place; at once when they are. */
  ready(callback: (orvq: Hybrid) => void): void;
  callAfterReady(name: string, ...args: any[]): void;
  /** The same operation with a promise for its result, which rejects when that has an `errorCode`. */
  promisify(operation: string | Operation): ((...args: any[]) => Promise<any>) | undefined;
  loadPlugins(address: string, callback?: (orvq: Hybrid) => void): void;

  event: {
    add(name: string, handler: (orvq: Hybrid) => void): void;
    remove(name: string, handler?: (orvq: Hybrid) => void): void;
    trigger(name: string): void;
  };
  _store: {
    set(id: string | number, value: unknown): string | number;
    set(value: unknown): number;
    get(id: string | number): any;
    remove(id: string | number): void;
  };
  _getCUID(): number;
  _resolvePath(path: string, root?: object, value?: unknown, keepExisting?: boolean): any;
  _versionCompare(a: string, b: string): -1 | 0 | 1;
  _noSuchApi(callback?: unknown): void;
  _loadScripts(addresses: string[], done: () => void, charset?: string): void;

  _config: { platform: Record<string, Platform> };
  /** The bridge scripts of the app that shows the page. */
  cfgres?: string[];
  _finDetectPlatform?: boolean;
  _isInit?: boolean;
  _isReady?: boolean;
  /** An app's bridge script may hold the waiting calls back until the app is ready. */
  _ready?(done: () => void): void;

  /** The operations, and what apps add. */
  [name: string]: any;
}

declare global {
  interface Window {
    Orvq?: Hybrid;
    /** The page has loaded the bridge scripts itself. */
    _ORVQ_HYBRID_LOAD_SYNC?: boolean;
    _ORVQ_HYBRID_PLATFORM_BASEPATH?: string;
    _ORVQ_HYBRID_PLATFORM_CONFIG?: Record<string, Partial<Platform>>;
    /** Links that open a new window go through `pushWindow`: in apps and Safari on iOS, or everywhere. */
    _ORVQ_HYBRID_AUTO_PUSH_WINDOW?: boolean;
    _ORVQ_HYBRID_AUTO_PUSH_WINDOW_VUE?: boolean;
    _ORVQ_HYBRID_DISABLE_AUTO_PUSH_WINDOW?: boolean;
    _ORVQ_NATIVE_AUTO_PUSH_WINDOW?: boolean;
  }
}
