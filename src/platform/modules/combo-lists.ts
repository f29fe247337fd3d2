import { typeOf } from "./ids";
import { type Package, type PackageRegistry, packageOf } from "./packages";

/** What a module record has to offer to be put into a combo. */
export interface Combinable {
  id: string;
  getPackage(): Package | undefined;
  getUri(): string;
}

/** Modules that may share combos, by the base URL that they all lie below. */
export type ListsByBase<Module> = Record<string, Module[] & { charset: string; tag: string }>;

export interface ComboMods<Module> {
  /** Modules of packages that combine with others: by type, then by group and charset. */
  groups: Record<string, Record<string, ListsByBase<Module>>>;
  /** All others, by type. */
  normals: Record<string, ListsByBase<Module>>;
}

/** Sorts the modules of a batch into lists that can be fetched together. */
export function getComboMods<Module extends Combinable>(modules: Module[], registry: PackageRegistry) {
  const groups: ComboMods<Module>["groups"] = {};
  const normals: ComboMods<Module>["normals"] = {};
  for (const module of modules) {
    const type = typeOf(module.id);
    const owner = packageOf(module, registry);
    const charset = owner.getCharset();
    const tag = `${owner.getTag() || ""}`;
    const group = owner.isCombine() && owner.getGroup();
    const lists = group ? branch(branch(groups, type), `${group}-${charset}`) : branch(normals, type);
    const base = group ? shareBase(lists, owner.getBase()) : owner.getBase();
    const list = (lists[base] ||= Object.assign([], { charset, tag }));
    list.push(module);
    if (tag && tag !== list.tag) list.tag = getHash(list.tag + tag);
  }
  return { groups, normals };
}

function branch<Leaf>(tree: Record<string, Record<string, Leaf>>, key: string) {
  return (tree[key] ||= {});
}

/** Moves the list of the same origin, if there is one, to the directory that it shares with `base`. */
function shareBase<Module>(lists: ListsByBase<Module>, base: string) {
  for (const [other, list] of Object.entries(lists)) {
    const shared = commonDirectory(other, base);
    const isSameOrigin = /\/\/.*\//.test(shared);
    if (!isSameOrigin) continue;
    if (shared !== other) delete lists[other];
    lists[shared] = list;
    return shared;
  }
  return base;
}

/** The leading directories that two paths share, with a "/" at the end. */
export function commonDirectory(a: string, b: string) {
  let end = 0;
  while (a[end] && a[end] === b[end]) end++;
  return a.slice(0, end).replace(/[^/]*$/, "");
}

/** Folds several version tags into one: djb2, read from the end. CDN caches are keyed by the result. */
export function getHash(text: string) {
  let hash = 5381;
  for (let index = text.length; index--; ) hash = (hash << 5) + hash + text.charCodeAt(index);
  return `${hash}`;
}
