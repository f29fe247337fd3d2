import { assetsHost, dailyAssetsHost } from "../../shared/settings/cdn";
import type { FetchRecord } from "./combo-addresses";
import type { Module, ModuleError } from "./module-record";
import type { Package, PackageSettings } from "./packages";
import type { LoadOptions } from "./script-loading";

/** The loader's settings; pages may add keys of their own. */
export interface Settings {
  /** Exceptions of factories go straight to the caller. */
  debug: unknown;
  packages: Record<string, Package>;
  /** Keys whose setting does something, in place of being stored. */
  fns: Record<string, (value: any) => unknown>;
  useDailyAssets: boolean;
  /** A host in place of the assets host. */
  forceAssetsHost?: string;
  assetsHost: string;
  dailyAssetsHost: string;
  crossorigin: boolean;
  comboPrefix: string;
  comboSep: string;
  comboMaxUriLength: number;
  comboMaxFileNum: number;
  charset: string;
  filter: PackageSettings["filter"];
  combine: boolean;
  tag?: string;
  group?: string;
  ignorePackageNameInUri?: boolean;
  /** Seconds that each file of a batch may take. */
  timeout?: number;
  /** Don't trust the load events of style sheets. */
  forceCssPoll?: boolean;
  /** Fetch the dependencies of a module before the module. */
  requireModsPre?: boolean;
  onModuleError?(error: ModuleError): void;
  afterModuleInit?(module: Module): void;
  loadModsFn(file: FetchRecord, options: LoadOptions): void;
  resolveModFn(module: Module): string;
  [key: string]: any;
}

/** The settings in force. */
export const Config = {
  debug: "",
  packages: { __proto__: null },
  useDailyAssets: false,
  assetsHost,
  dailyAssetsHost,
  crossorigin: false,
  comboPrefix: "??",
  comboSep: ",",
  comboMaxUriLength: 2000,
  comboMaxFileNum: 40,
  charset: "utf-8",
  filter: "",
} as unknown as Settings;
