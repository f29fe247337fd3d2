import { initModules } from "./initialisation";
import { loader } from "./loader";
import { type Module, readIds } from "./module-record";
import type { Package } from "./packages";
import { normalizePath } from "./page-address";
import { createModule } from "./registry";
import { warnOnce } from "./warn-once";

/** The ids that a module stands for; mostly its own. */
export function getAlias(this: Module): string[] {
  const { id } = this;
  const list = readIds(this.alias || ownAlias(this));
  this.alias = list;
  if (!list[0]) warnOnce(`rozadere: unusable alias ${id}`);
  if (list[0] === id || list.length < 2) return list;
  // An entry that leads back here meets an empty list.
  this.alias = [];
  const others = list.filter((entry) => entry !== id).map((entry) => createModule(entry).getAlias());
  this.alias = list;
  return ([] as string[]).concat(...others);
}

function ownAlias(module: Module) {
  const { id } = module;
  const { main, name, alias } = module.getPackage() || ({} as Partial<Package>);
  if (main && id === name) return normalizePath(`${id}/`, main.replace(/^[^.]/, "./$&"));
  return alias ? alias(id) || id : resourceOf(id);
}

/** An id such as "text!page.html" asks the plugin "text" what "page.html" stands for. */
function resourceOf(id: string) {
  const [plugin, resource] = id.split(/!(.*)/) as [string, string?];
  if (resource === undefined) return id;
  const module = createModule(plugin);
  initModules([module]);
  const { alias } = Object(module.exports);
  return alias ? alias(loader, resource, plugin) : resource;
}
