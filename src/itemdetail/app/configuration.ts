// Settings of the gateway client and the module loader.
import type { GatewayConfig } from "../../platform/contracts/gateway";
import type { ModuleSettings } from "../../platform/contracts/loader";
import type { PackageSettings } from "../../platform/modules/packages";
import { globalMallDomain, mallDomain, marketplaceDomain, pharmacyDomain } from "../../shared/settings/sites";
import { secureScheme } from "../../shared/settings/url-parts";
import { addPackage, forEnvironment, queryValue } from "../kit";
import type { ModuleEntry } from "../model/documents";

export function gatewaySettings(): GatewayConfig & { name: string } {
  const isOn = (domain: string) => `.${location.hostname}`.endsWith(`.${domain}`);
  const mainDomain = [globalMallDomain, marketplaceDomain, pharmacyDomain].find(isOn) ?? mallDomain;
  return {
    name: "h5ApiUpdate.do",
    mainDomain,
    ...(mainDomain === globalMallDomain && { prefix: "h5api" }),
    ...forEnvironment<GatewayConfig>({
      test: { subDomain: "waptest" },
      preRelease: { subDomain: "wapa" },
      production: { subDomain: "m", dangerouslySetProtocol: secureScheme.replace(":", "") },
    }),
  };
}

/** The version of a package that a developer asks for in the page's URL. */
export function debugVersionOf(packageName: string) {
  if (!location.href.includes("zvh_debugger=true")) return undefined;
  const entry = queryValue("zvh_seed")
    ?.split(",")
    .find((each) => each.startsWith(`${packageName}/`));
  const version = entry?.split("/")[2] ?? "";
  return /^\d+\.\d+\.\d+$/.test(version) ? version : undefined;
}

/** Makes a module of the item's data known to the loader. False for an entry that names none. */
export function registerModule(entry: ModuleEntry): entry is ModuleEntry & { key: string } {
  const { key, version } = entry;
  if (!key?.startsWith("detail-mods") || !version) return false;
  const segments = key.split("/");
  const name = segments.length > 2 ? segments.slice(0, -1).join("/") : key;
  addPackage(name, debugVersionOf(name) ?? version);
  return true;
}

interface Seed {
  packages?: Record<string, PackageSettings>;
  modules?: Record<string, ModuleSettings>;
}

/** Applies those parts of a seed of which the loader knows nothing yet. */
export function addSeed({ packages = {}, modules = {} }: Seed) {
  const loader = window.rozadere;
  if (!loader) return;
  for (const [name, settings] of Object.entries(packages)) {
    if (!loader.Config.packages[name]) loader.config("packages", { [name]: settings });
  }
  for (const [id, settings] of Object.entries(modules)) {
    const { status, requires } = loader.getModule(id);
    if (status === loader.Loader.Status.UNLOADED && !requires) loader.config("modules", { [id]: settings });
  }
}
