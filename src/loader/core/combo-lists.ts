import { type Module, packageOf } from "./module-record";

/** Modules that may share addresses below one base. */
export type ModuleList = Module[] & { charset: string; tag: string };

export type ListsByBase = Record<string, ModuleList>;

export interface ComboMods {
  /** Modules of packages that combine with others: type, group key, base. */
  groups: Record<string, Record<string, ListsByBase>>;
  /** All others: type, base. */
  normals: Record<string, ListsByBase>;
}

/** Sorts the modules of a batch into lists that can be fetched together. */
export function getComboMods(modules: Module[]): ComboMods {
  const groups: ComboMods["groups"] = {};
  const normals: ComboMods["normals"] = {};
  for (const module of modules) {
    const type = module.getType();
    const owner = packageOf(module);
    const charset = owner.getCharset();
    const tag = `${owner.getTag() || ""}`;
    const group = owner.isCombine() && owner.getGroup();
    const lists: ListsByBase = group ? part(part(groups, type), `${group}-${charset}`) : part(normals, type);
    const base = group ? sharedBase(lists, owner.getBase()) : owner.getBase();
    lists[base] = lists[base] || Object.assign([], { charset, tag });
    const list = lists[base];
    list.push(module);
    if (tag && tag !== list.tag) list.tag = getHash(list.tag + tag);
  }
  return { groups, normals };
}

function part(map: Record<string, any>, key: string) {
  return (map[key] = map[key] || {});
}

/** Moves the list of the same host, if there is one, to the directory that it shares with the base. */
function sharedBase(lists: ListsByBase, base: string) {
  const isOfOneHost = (key: string) => commonDirectory(key, base).split("/").length > 3;
  const other = Object.keys(lists).find(isOfOneHost) || base;
  const shared = commonDirectory(other, base);
  if (shared !== other) {
    lists[shared] = lists[other]!;
    delete lists[other];
  }
  return shared;
}

/** The leading directories that two paths share, with a "/" at the end. */
export function commonDirectory(a: string, b: string) {
  let end = 0;
  while (a[end] && a[end] === b[end]) end++;
  return a.slice(0, end).replace(/[^/]*$/, "");
}

/** Names a set of version tags in one. */
export function getHash(text: string) {
  let hash = 5381;
  for (let at = text.length; at--; ) hash = (hash << 5) + hash + text.charCodeAt(at);
  return `${hash}`;
}
