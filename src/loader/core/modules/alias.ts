import type { ModuleLoader, ModuleRecord } from "../../../platform/contracts/loader";
import { resolveRelative } from "../../../platform/modules/ids";
import type { PackageSettings } from "../../../platform/modules/packages";
import { flatten } from "../../../shared/values/arrays";

/** The ids that a module is an alias of, or its own; worked out once and stored in the record. */
export function aliasEntries(loader: ModuleLoader, module: ModuleRecord) {
  return (module.alias = readIds(loader, module.alias || defaultAlias(loader, module)));
}

function defaultAlias(loader: ModuleLoader, module: ModuleRecord): unknown {
  const { id } = module;
  const { name, main, alias }: PackageSettings = module.getPackage() || {};
  if (main && id === name) return resolveRelative(`${id}/`, main);
  if (alias) return alias(id) || id;

  // An id such as "text!page.html" asks the plugin "text" what "page.html" resolves to.
  const [pluginId = "", resource] = id.split(/!(.*)/);
  if (resource === undefined) return id;
  const plugin = loader.getModule(pluginId);
  loader.Loader.Utils.initModules([plugin]);
  const { alias: resolve } = plugin.exports || {};
  return resolve ? resolve(loader, resource, pluginId) : resource;
}

/** One id or an array of them. Seeds arrive with page data: an entry that is no id must not keep the rest from loading. */
export function readIds(loader: ModuleLoader, value: unknown) {
  return flatten([value || []]).filter((id): id is string => {
    const isId = typeof id === "string" && id !== "";
    if (!isId) loader.Loader.Utils.warnOnce(`rozadere: unusable id ${id}`);
    return isId;
  });
}
