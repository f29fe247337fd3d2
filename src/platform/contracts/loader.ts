// The module loader as pages and other areas see it: `rozadere`, `require`, `define` and `g_config`.
import type { Foreign } from "../../shared/foreign";
import type { BrowserFlags } from "../modules/browser-flags";
import type { ComboMods } from "../modules/combo-lists";
import type { ComboFile, ComboSettings } from "../modules/combo-urls";
import type { Ready } from "../modules/document-ready";
import type { GetScript, LoadOptions, ScriptSettings } from "../modules/get-script";
import type { ModuleType } from "../modules/ids";
import type { Package, PackageRegistry, PackageSettings } from "../modules/packages";
import type { CssPoller } from "../modules/stylesheet-poll";

/** `g_config`, which a shell writes before any script. Each area checks the keys that it reads. */
export interface PageConfig {
  /** The loader's configuration. */
  seed?: unknown;
  /** Ids of the style sheets that the shell links itself. */
  loadedCss?: unknown;
  /** The error reporter's options. */
  faultline2?: unknown;
  // Read by the slot clients.
  dynamicConfig?: unknown;
  pageConfig?: unknown;
  language?: unknown;
  regionID?: unknown;
  terminalType?: unknown;
}

export interface LoaderSettings extends PackageRegistry, ComboSettings, ScriptSettings {
  /** Exceptions of factories go straight to the caller. */
  debug: unknown;
  /** Keys for which `config` runs a handler instead of storing the value. */
  fns: Record<string, (value: unknown) => unknown>;
  /** Seconds that each file of a batch may take. */
  timeout?: number;
  /** Fetch the dependencies of a module before the module. */
  requireModsPre?: boolean;
  onModuleError?(error: ModuleError): void;
  afterModuleInit?(module: ModuleRecord): void;
  loadModsFn(file: FetchRecord, options: LoadOptions): void;
  resolveModFn(module: ModuleRecord): string;
}

interface Configure {
  /** Applies every key of an object, such as a page's seed. */
  (settings: object): void;
  (key: "base"): string;
  <Key extends keyof LoaderSettings>(key: Key): LoaderSettings[Key];
  (key: "base", url: string): void;
  (key: "packages", packages: Record<string, PackageSettings> | null): void;
  (key: "modules", modules: Record<string, ModuleSettings>): void;
  (key: "requires" | "alias", ids: Record<string, string | string[]>): void;
  <Key extends keyof LoaderSettings>(key: Key, value: LoaderSettings[Key]): void;
}

/** What a seed or a definition may say of a module. Ids come from outside, and are checked when they are read. */
export interface ModuleSettings {
  /** Ids of its dependencies; relative ones are resolved against the module's own. */
  requires?: unknown;
  /** The id or ids that it is an alias of. */
  alias?: unknown;
  path?: string;
  tag?: string;
  charset?: string;
  /** 1: the factory gets (require, exports, module). 0: it gets the exports of its dependencies. */
  cjs?: 0 | 1;
  onError?(error: ModuleError): void;
  afterInit?(module: ModuleRecord): void;
}

export interface ModuleError {
  type: "load" | "init";
  exception: unknown;
  module: ModuleRecord;
}

/** All that is known of one id, from its first mention to its exports. */
export interface ModuleRecord extends ModuleSettings {
  id: string;
  /** One of `Loader.Status`. */
  status: number;
  factory?: unknown;
  exports?: Foreign;
  error?: ModuleError;
  /** Its initialisation ended without exports: its factory threw, or one of its dependencies failed. */
  initFailed?: boolean;
  /** How often its own file has been fetched, rather than a combo. */
  singleTries?: number;
  /** The batch that requested it last. */
  batch?: FetchRecord[];
  /** The requests that wait for it, by their ids. */
  waits: Record<string, ModuleRequest>;
  _require: LocalRequire;
  readonly requiredModules: ModuleRecord[];
  /** The same, with aliases resolved. */
  readonly normalizedRequiredModules: ModuleRecord[];
  /** The ids that it resolves to; just its own unless it is an alias. */
  getAlias(): string[];
  getNormalizedModules(): ModuleRecord[];
  /** An absolute URL has no package. */
  getPackage(): Package | undefined;
  getType(): ModuleType;
  getUri(): string;
  getUrl(): string;
  getTag(): string | undefined;
  getCharset(): string;
  /** Resumes the requests that wait for it and for nothing else that is still loading. */
  flush(): void;
}

export type FetchRecord = ComboFile<ModuleRecord>;

/** One call of `require`. Without `use` it only plans what a page would fetch. */
export interface ModuleRequest {
  id: string;
  /** Runs once none of the awaited modules is loading any more. */
  callback?: () => void;
  awaited: ModuleRecord[];
  /** Those of the modules and their dependencies that are not loaded. */
  calculate(modules: ModuleRecord[]): ModuleRecord[];
  getComboMods(modules: ModuleRecord[]): ComboMods<ModuleRecord>;
  getComboUris(modules: ModuleRecord[]): Record<string, FetchRecord[]>;
  /** Awaits the modules, and fetches those that nobody has requested yet. */
  use(modules: ModuleRecord[]): void;
}

type OnLoaded = (...exports: Foreign[]) => void;
export type OnFailed = (...failed: ModuleRecord[]) => void;
export interface UseOptions {
  success?: OnLoaded;
  error?: OnFailed;
  /**
   * For files that are late or lost, or were so before this request: they are asked for once more, and style sheets that
   * can't be had then are done without. What is late as well as lost gets further tries. With "until there", both are
   * asked for again and again, whenever that is worth it, and `error` hears of each loss. Without it, each file is
   * fetched once, and what has failed stays failed.
   */
  retry?: "once" | "until there";
}
export type UseCallbacks = OnLoaded | UseOptions;

/** Loads modules, given as an array or separated by commas, and hands over their exports. */
export type Use = (ids: string | string[], success?: UseCallbacks, error?: OnFailed) => void;

/** The `require` that a factory gets; ids may be relative to its module. */
export interface LocalRequire {
  /** One id: initialises that module and returns its exports. An array: loads them, like the global `require`. */
  (ids: string | string[], success?: UseCallbacks, error?: OnFailed): Foreign;
  /** The URL of a file beside the module's own. */
  toUrl(path: string): string;
  load: GetScript;
}

type Factory = (require: LocalRequire, exports: Foreign, module: ModuleRecord) => unknown;

/** A factory that is no function is itself the exports. */
interface Define {
  (id: string, dependencies: string[], factory: Factory): void;
  (id: string, factory: Factory): void;
  (id: string, factory: unknown, settings?: ModuleSettings): void;
  (dependencies: string[], factory: Factory): void;
  (factory: Factory): void;
}

interface LoaderUtils extends BrowserFlags, CssPoller {
  normalizePath(base: string, path: string): string;
  getHash(text: string): string;
  docHead(): HTMLElement;
  warnOnce(message: string): void;
  createModule(id: string, settings?: ModuleSettings): ModuleRecord;
  createModules(ids: string[]): ModuleRecord[];
  addModule(id: string, factory: unknown, settings?: ModuleSettings): void;
  initModules(modules: ModuleRecord[]): boolean;
  getModulesExports(modules: ModuleRecord[]): Foreign[];
  collectErrors(modules: ModuleRecord[]): ModuleRecord[];
}

export interface ModuleLoader {
  version: string;
  isRozadere: boolean;
  __BUILD_TIME: string;
  Env: {
    /** The window, where there is one. */
    host: Window | undefined;
    mods: Record<string, ModuleRecord>;
    /** The latest definition that named no id. Its script's load event follows at once and says whose it is. */
    anonymous?: [factory: unknown, settings?: ModuleSettings];
  };
  Config: LoaderSettings;
  Loader: {
    Status: Record<"ERROR" | "UNLOADED" | "LOADING" | "LOADED" | "INITIALIZING" | "INITIALIZED", number>;
    Utils: LoaderUtils;
    Package: new (settings: PackageSettings) => Package;
    Module: new (settings: ModuleSettings & { id: string }) => ModuleRecord;
    ComboLoader: new (callback?: () => void) => ModuleRequest;
  };
  config: Configure;
  add: Define;
  use: Use;
  getScript: GetScript;
  /** The record of an id, created if there is none. */
  getModule(id: string): ModuleRecord;
  getPackage(name: string): Package | undefined;
  /** The exports of a module as they stand; nothing is loaded or run. */
  require(id: string): Foreign;
  /** Forgets a module's definition or failure, so that it can be defined and fetched again. */
  undef(id: string): void;
  /** Applies the `data-config` of the script element of the named file. */
  init(options?: { name: string }): void;
}

/** The one loader of a page. */
export interface PageLoader extends ModuleLoader {
  ready: Ready;
  /** Lets libraries that look for `define.amd` install themselves as globals instead. */
  noAMDFlag(): void;
  /** Restores the `require` and `define` that the page had before. */
  noConflict(): void;
}

export interface PageRequire extends Use {
  config(settings: object): void;
  config(key: string, value: unknown): void;
  async: Use;
}

export interface PageDefine extends Define {
  amd: object | null;
}

/** What callers count on in `TESSEL`, which is the loader or the module framework of the older mall pages. */
export interface ModuleFramework extends Pick<ModuleLoader, "add" | "use" | "version"> {
  isRozadere?: boolean;
  config(settings: object): void;
}
