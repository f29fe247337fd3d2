import { commonDirectory, getComboMods, type ListsByBase, type ModuleList } from "./combo-lists";
import { type Module, packageOf } from "./module-record";
import { Config } from "./settings";

/** One file to fetch, and the modules that it delivers. */
export interface FetchRecord {
  /** 1: a combo, which joins several files. 0: a module's own file. */
  combine: 0 | 1;
  uri: string;
  charset: string;
  mods: Module[];
}

/** The files that deliver a batch of modules, by their type. */
export function getComboUris(modules: Module[]) {
  const { groups, normals } = getComboMods(modules);
  const files: Record<string, FetchRecord[]> = {};
  const cut = (type: string, lists: ListsByBase) => {
    files[type] = files[type] || [];
    for (const base in lists) cutList(type, base, lists[base]!, files[type]);
  };
  for (const type in normals) cut(type, normals[type]!);
  for (const type in groups) for (const group in groups[type]) cut(type, groups[type][group]!);
  return files;
}

/** Cuts a list into addresses that the content network accepts, each as full as it may be. */
function cutList(type: string, base: string, list: ModuleList, files: FetchRecord[]) {
  const { comboPrefix, comboSep, comboMaxFileNum, comboMaxUriLength } = Config;
  const { charset, tag } = list;
  const add = (combine: 0 | 1, uri: string, mods: Module[]) => {
    files.push({ combine, uri: switchHost(uri), charset, mods });
  };
  const join = (paths: string[]) => {
    // The directory that all paths share is named once.
    const shared = paths[1] ? paths.reduce(commonDirectory) : "";
    const names = paths.map((path) => path.slice(shared.length)).join(comboSep);
    return base + shared + comboPrefix + names + (tag && `?t=${encodeURIComponent(tag)}.${type}`);
  };

  const mods: Module[] = [];
  const paths: string[] = [];
  for (const module of list) {
    const uri = module.getUri();
    if (packageOf(module).isCombine() && uri.startsWith(base)) {
      mods.push(module);
      paths.push(uri.slice(base.length).replace(/\?.*/, ""));
    } else {
      add(0, uri, [module]);
    }
  }
  while (mods[0]) {
    let count = Math.max(1, comboMaxFileNum | 0);
    while (count > 1 && join(paths.slice(0, count)).length > comboMaxUriLength) count--;
    add(1, join(paths.splice(0, count)), mods.splice(0, count));
  }
}

function switchHost(uri: string) {
  const { useDailyAssets, dailyAssetsHost, forceAssetsHost, assetsHost } = Config;
  const host = useDailyAssets && !uri.includes(dailyAssetsHost) ? dailyAssetsHost : forceAssetsHost;
  return uri.replace(assetsHost, host || assetsHost);
}
