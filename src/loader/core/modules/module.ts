import type {
  LocalRequire,
  ModuleLoader,
  ModuleRecord,
  ModuleSettings,
} from "../../../platform/contracts/loader";
import { resolveAlias } from "../../../platform/modules/aliases";
import { type ModuleType, normalizePath, typeOf } from "../../../platform/modules/ids";
import { withoutRepeatedVersion } from "../../../platform/modules/module-url";
import { findPackage, type Package, packageOf } from "../../../platform/modules/packages";
import { guarded } from "../../../shared/guarded";
import { aliasEntries, readIds } from "./alias";
import { createLocalRequire } from "./local-require";
import { resolveAliases } from "./registry";
import { LOADING, UNLOADED } from "./status";

/** The class of a loader's module records; the members are described at `ModuleRecord`. */
export function createModuleClass(loader: ModuleLoader): ModuleLoader["Loader"]["Module"] {
  return class Module implements ModuleRecord {
    declare id: string;
    declare requires?: unknown;
    declare tag?: string;
    declare charset?: string;
    declare status: number;
    declare cjs: 0 | 1;
    declare module: ModuleRecord;
    declare waits: ModuleRecord["waits"];
    declare _require: LocalRequire;

    // The latest results of the getters, for pages that read records.
    declare normalizedAlias?: string[];
    declare normalizedModules?: ModuleRecord[];
    declare packageInfo?: Package;
    declare type?: ModuleType;
    declare uri?: string;

    constructor(settings: ModuleSettings & { id: string }) {
      const _require = createLocalRequire(loader, this);
      Object.assign(this, { status: UNLOADED, cjs: 1, module: this, waits: {}, _require }, settings);
    }

    get requiredModules() {
      return readIds(loader, this.requires).map((required) =>
        loader.getModule(normalizePath(this.id, required)),
      );
    }
    get normalizedRequiredModules() {
      return resolveAliases(this.requiredModules);
    }

    getAlias() {
      return resolveAlias(
        this.id,
        (id) => aliasEntries(loader, loader.getModule(id)),
        (id) => loader.Loader.Utils.warnOnce(`rozadere: unusable alias ${id}`),
      );
    }
    getNormalizedModules() {
      this.normalizedAlias = this.getAlias();
      return (this.normalizedModules = this.normalizedAlias.map(loader.getModule));
    }

    getPackage() {
      const owner = findPackage(loader.Config, this.id);
      if (owner) owner.modules[this.id] = this;
      return (this.packageInfo = owner);
    }
    getType() {
      return (this.type = typeOf(this.id));
    }
    getTag(): string | undefined {
      return this.tag || packageOf(this, loader.Config).getTag();
    }
    getCharset(): string {
      return this.charset || packageOf(this, loader.Config).getCharset();
    }
    getUri(): string {
      return (this.uri = withoutRepeatedVersion(loader.Config.resolveModFn(this).replace(/\\/g, "/")));
    }
    getUrl() {
      return this.getUri();
    }

    flush() {
      const requests = Object.values(this.waits);
      this.waits = {};
      for (const request of requests) {
        const { awaited } = request;
        // It may have stopped waiting for that one, which had failed and is now being retried.
        const loading = awaited.find(({ status }) => status === LOADING);
        if (loading) loading.waits[request.id] = request;
        else if (awaited.length) {
          request.awaited = [];
          guarded(request.callback, request);
        }
      }
    }
  };
}
