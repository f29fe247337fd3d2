import { readObject } from "./configuration";
import type { Module } from "./module-record";
import { completeAddress } from "./page-address";
import { Config } from "./settings";

export interface PackageSettings {
  name?: string;
  /** The directory that holds its files; `path` is another name for it. */
  base?: string;
  path?: string;
  main?: string;
  alias?(id: string): string | string[];
  /** Added to file names, as in "index-min.js"; or a function that gives a file's whole path. */
  filter?: string | ((id: string, type: string) => string);
  tag?: string;
  charset?: string;
  combine?: boolean;
  /** Packages of one group share combos. */
  group?: string;
  ignorePackageNameInUri?: boolean;
  [key: string]: unknown;
}

/** Modules that lie in one directory. What it leaves open, the page's settings decide. */
export class Package {
  declare name: string;
  /** Those that have been found to belong to it, by id. */
  declare modules: Record<string, Module>;
  declare base: string;
  declare main?: string;
  declare alias?: PackageSettings["alias"];

  constructor(settings: PackageSettings) {
    Object.assign(this, { modules: {} }, settings);
  }

  getBase() {
    return this.base || Config.packages.core!.base;
  }
  getFilter(): PackageSettings["filter"] {
    return read(this, "filter");
  }
  getTag(): string | undefined {
    return read(this, "tag");
  }
  getCharset(): string {
    return read(this, "charset");
  }
  isCombine(): boolean {
    return read(this, "combine");
  }
  isIgnorePackageNameInUri(): boolean {
    return read(this, "ignorePackageNameInUri");
  }
  getGroup(): string | undefined {
    return read(this, "group");
  }
}

const read = (owner: any, key: string) => (owner[key] === undefined ? Config[key] : owner[key]);

/** The package named by an id's first two parts, else the one with the longest fitting name; absolute addresses have none. */
export function findPackage(module: Module): Package | undefined {
  const { id } = module;
  const { packages } = Config;
  let name = id.split("/", 2).join("/");
  if (!packages[name]) for (name = id; name && !packages[name]; ) name = name.replace(/\/?[^/]*$/, "");
  const found = packages[name || (id.includes("://") ? "" : "core")];
  if (found) found.modules[id] = module;
  return found;
}

/** Adds packages, or changes those that exist. */
export function addPackages(entries: Record<string, PackageSettings>) {
  const { packages } = Config;
  for (const key in entries) {
    const settings = readObject(entries[key]);
    const name = completeAddress(`${settings.name || key}`).replace(/\/$/, "");
    const directory = settings.base || settings.path;
    settings.name = name;
    if (directory) settings.base = completeDirectory(`${directory}`);
    packages[name] = Object.assign(packages[name] || new Package({}), settings);
  }
}

function completeDirectory(directory: string) {
  const path = directory.replace(/\\/g, "/").replace(/[^/]$/, "$&/");
  // Without a protocol it serves pages of either.
  return path.startsWith("//") ? path : completeAddress(path);
}
