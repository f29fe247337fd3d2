import { type Combinable, commonDirectory, getComboMods, type ListsByBase } from "./combo-lists";
import { type PackageRegistry, packageOf } from "./packages";

export interface ComboSettings extends PackageRegistry {
  comboPrefix: string;
  comboSep: string;
  comboMaxUriLength: number;
  comboMaxFileNum: number;
  assetsHost: string;
  /** The development CDN, which replaces `assetsHost` under `useDailyAssets`. */
  dailyAssetsHost: string;
  useDailyAssets: boolean;
  /** Any other host to replace `assetsHost`. */
  forceAssetsHost?: string;
}

/** One URL to fetch, and the modules that it delivers. */
export interface ComboFile<Module> {
  /** 1: a combo URL. 0: a module's own URL. */
  combine: 0 | 1;
  uri: string;
  charset: string;
  mods: Module[];
}

/** The files that deliver a batch of modules, by type ("js" or "css"). */
export function getComboUris<Module extends Combinable>(modules: Module[], settings: ComboSettings) {
  const { groups, normals } = getComboMods(modules, settings);
  const files: Record<string, ComboFile<Module>[]> = {};
  const add = (type: string, lists: ListsByBase<Module> = {}) =>
    (files[type] ||= []).push(...cutLists(type, lists, settings));
  for (const type in normals) add(type, normals[type]);
  for (const type in groups) for (const group in groups[type]) add(type, groups[type][group]);
  return files;
}

/** The file of one module alone, at its own URL. */
export function singleFile<Module extends Combinable>(
  module: Module,
  settings: ComboSettings,
): ComboFile<Module> {
  const charset = packageOf(module, settings).getCharset();
  return { combine: 0, uri: switchHost(module.getUri(), settings), charset, mods: [module] };
}

/** Cuts lists into combos, each as full as the CDN's limits allow. */
function cutLists<Module extends Combinable>(
  type: string,
  lists: ListsByBase<Module>,
  settings: ComboSettings,
) {
  const { comboPrefix, comboSep, comboMaxFileNum, comboMaxUriLength } = settings;
  const files: ComboFile<Module>[] = [];
  for (const [base, list] of Object.entries(lists)) {
    const { charset, tag } = list;
    const comboUrl = (paths: string[]) => {
      // The directory that all paths share is named once.
      const shared = paths.length > 1 ? paths.reduce(commonDirectory) : "";
      const names = paths.map((path) => path.slice(shared.length)).join(comboSep);
      return base + shared + comboPrefix + names + (tag && `?t=${encodeURIComponent(tag)}.${type}`);
    };

    const mods: Module[] = [];
    const paths: string[] = [];
    for (const module of list) {
      const url = module.getUri();
      if (packageOf(module, settings).isCombine() && url.startsWith(base)) {
        mods.push(module);
        paths.push(url.slice(base.length).replace(/\?.*/, ""));
      } else {
        files.push(singleFile(module, settings));
      }
    }

    const fits = (count: number) =>
      count <= Math.min(paths.length, comboMaxFileNum) &&
      comboUrl(paths.slice(0, count)).length <= comboMaxUriLength;
    while (paths.length) {
      // The first file goes in whatever the limits say, so that cutting always ends.
      let count = 1;
      while (fits(count + 1)) count++;
      const uri = switchHost(comboUrl(paths.splice(0, count)), settings);
      files.push({ combine: 1, uri, charset, mods: mods.splice(0, count) });
    }
  }
  return files;
}

function switchHost(
  url: string,
  { useDailyAssets, dailyAssetsHost, forceAssetsHost, assetsHost }: ComboSettings,
) {
  const host = useDailyAssets && !url.includes(dailyAssetsHost) ? dailyAssetsHost : forceAssetsHost;
  return url.replace(assetsHost, host || assetsHost);
}
