import type { Foreign } from "../../shared/foreign";
import { assetsHost, dailyAssetsHost } from "../../shared/settings/cdn";
import { flatten } from "../../shared/values/arrays";
import { resolveAlias } from "../modules/aliases";
import type { ComboSettings } from "../modules/combo-urls";
import { normalizeId, normalizePath } from "../modules/ids";
import { moduleUrl } from "../modules/module-url";
import { addPackage, findPackage, packageOf } from "../modules/packages";
import { frameworkBase } from "./release";
import { INIT } from "./status";

interface FrameworkSettings extends ComboSettings {
  crossorigin: boolean;
  /** `log` writes only with this. */
  debug?: boolean;
  /** Rewrites of module URLs, applied in order. */
  map: [pattern: RegExp | string, replacement: string][];
  /** Keys for which `config` runs a handler instead of storing the value. */
  fns: Record<string, (value: unknown) => void>;
}

export type Registry = ReturnType<typeof createRegistry>;
export type FrameworkModule = InstanceType<Registry["Module"]>;

const idsIn = (value: unknown) =>
  flatten([value]).filter((id): id is string => typeof id === "string" && !!id);

/** The settings and module records of one framework object. */
export function createRegistry() {
  const settings: FrameworkSettings = {
    packages: Object.create(null),
    filter: "",
    charset: "utf-8",
    comboPrefix: "??",
    comboSep: ",",
    comboMaxUriLength: 2000,
    comboMaxFileNum: 40,
    assetsHost,
    dailyAssetsHost,
    useDailyAssets: false,
    crossorigin: false,
    map: [],
    fns: Object.create(null),
  };
  addPackage(settings, "core", { base: frameworkBase });

  class Module {
    status = INIT;
    /** A late one and the one that was asked for instead may both be under way: only the last to end can fail it. */
    pendingFiles = 0;
    declare requires?: unknown;
    declare alias?: unknown;
    declare tag?: string;
    declare fullpath?: string;
    declare factory?: unknown;
    /** The factory gets (require, exports, module) behind the framework, not its dependencies' exports. */
    declare cjs?: boolean;
    declare exports?: Foreign;

    constructor(public id: string) {}

    getPackage() {
      return findPackage(settings, this.id);
    }
    getTag(): string | undefined {
      return this.tag || packageOf(this, settings).getTag();
    }
    /** Pages patch this, so every URL has to come from here. */
    getFullPath(): string {
      return (
        this.fullpath || settings.map.reduce((url, [from, to]) => url.replace(from, to), moduleUrl(this))
      );
    }
    getUri() {
      return this.getFullPath();
    }
    /** Its dependencies' ids, relative ones resolved. */
    getRequires() {
      return idsIn(this.requires).map((id) => normalizePath(this.id, id));
    }
  }

  const mods: Record<string, Module> = Object.create(null);

  /** The record of an id, created if there is none. */
  function getModule(id: string) {
    const key = normalizeId(id);
    return (mods[key] ||= new Module(key));
  }

  /** The records that ids stand for, aliases resolved. */
  function resolve(ids: string[]) {
    const aliasOf = (id: string) => idsIn(getModule(id).alias || id);
    const warn = (id: string) => console.warn(`TESSEL: unusable alias ${id}`);
    return flatten(ids.map((id) => resolveAlias(id, aliasOf, warn))).map(getModule);
  }

  return { settings, mods, Module, getModule, resolve };
}
