import { getUri } from "./module-address";
import { getAlias } from "./module-alias";
import { moduleRequire } from "./module-require";
import { findPackage, Package } from "./packages";
import { normalizePath } from "./page-address";
import type { PageRequest } from "./page-request";
import { createModules } from "./registry";
import { UNLOADED } from "./status";
import { flush } from "./waiting-requests";
import { warnOnce } from "./warn-once";

export interface ModuleError {
  type: "load" | "init";
  exception: unknown;
  module: Module;
}

/** What a page's configuration, or a definition, may say of a module. */
export interface ModuleSettings {
  /** Ids as declared; relative ones are resolved against the module's own. */
  requires?: string[];
  /** The ids that this one stands for. */
  alias?: string | string[];
  path?: string;
  tag?: string;
  charset?: string;
  /** 1: the factory gets (require, exports, module). 0: it gets the values of its dependencies. */
  cjs?: 0 | 1;
  onError?(error: ModuleError): void;
  afterInit?(module: Module): void;
}

/** All that is known of one id, from its first mention to its value. */
export class Module implements ModuleSettings {
  declare id: string;
  declare status: number;
  /** Its initialisation ended without a value, because a dependency had failed. */
  declare stopped?: boolean;
  declare factory?: unknown;
  declare exports?: any;
  declare error?: ModuleError;
  declare module: Module;

  declare requires?: string[];
  declare alias?: string | string[];
  declare path?: string;
  declare tag?: string;
  declare charset?: string;
  declare cjs: 0 | 1;
  declare onError?: ModuleSettings["onError"];
  declare afterInit?: ModuleSettings["afterInit"];

  /** Who waits for it, by the ids of their requests. */
  declare waits: Record<string, PageRequest>;
  /** What its factory gets as `require`. */
  declare _require: ReturnType<typeof moduleRequire>;

  // What was found out last, for those who read the records.
  declare normalizedAlias?: string[];
  declare normalizedModules?: Module[];
  declare packageInfo?: Package;
  declare type?: string;
  declare uri?: string;

  constructor(settings: ModuleSettings & { id: string }) {
    const start = { status: UNLOADED, cjs: 1, module: this, waits: {}, _require: moduleRequire(this) };
    Object.assign(this, start, settings);
  }

  get requiredModules() {
    return createModules(readIds(this.requires).map((id) => normalizePath(this.id, id)));
  }
  /** The same, each replaced by the modules that it stands for. */
  get normalizedRequiredModules() {
    return standIns(this.requiredModules);
  }

  declare getAlias: typeof getAlias;
  declare getUri: typeof getUri;
  declare getUrl: typeof getUri;
  declare flush: typeof flush;
  getNormalizedModules() {
    return (this.normalizedModules = createModules((this.normalizedAlias = this.getAlias())));
  }
  /** The package that it belongs to; an absolute address has none. */
  getPackage() {
    return (this.packageInfo = findPackage(this));
  }
  getType() {
    return (this.type = this.id.endsWith(".css") ? "css" : "js");
  }
  getTag() {
    return this.tag || packageOf(this).getTag();
  }
  getCharset() {
    return this.charset || packageOf(this).getCharset();
  }
}
Object.assign(Module.prototype, { getAlias, getUri, getUrl: getUri, flush });

/** The package of a module; an absolute address counts as one of its own. */
export function packageOf(module: Module) {
  return module.getPackage() || new Package({ base: module.id, combine: false });
}

/** The modules that the given ones stand for. */
export function standIns(modules: Module[]) {
  return ([] as Module[]).concat(...modules.map((module) => module.getNormalizedModules()));
}

/** The values of modules; an id has the value of the first module it stands for. */
export function valuesOf(modules: Module[]) {
  return modules.map((module) => Object(module.getNormalizedModules()[0]).exports);
}

/** Seeds arrive with page data: what is no id in them must not keep the rest from loading. */
export function readIds(list: unknown): string[] {
  return ([] as any[])
    .concat(list || [])
    .filter((id) => (id && typeof id === "string") || warnOnce(`rozadere: unusable id ${id}`));
}
