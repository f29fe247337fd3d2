import type { UnknownRecord } from "../../shared/values/objects";
import { absoluteUrl, type ModuleType } from "./ids";

/** Settings that a package inherits from its loader unless it has its own. */
interface PackageDefaults {
  /** Added to file names, as in "index-min.js"; or a function that gives a file's whole path. */
  filter: string | ((id: string, type: ModuleType) => string);
  charset: string;
  combine?: boolean;
  /** A version tag, added to URLs as "?t=…". */
  tag?: string;
  /** Packages of one group share combos. */
  group?: string;
  ignorePackageNameInUri?: boolean;
}

export interface PackageSettings extends Partial<PackageDefaults> {
  name?: string;
  /** The directory of its files; `path` is another name for it. */
  base?: string;
  path?: string;
  /** The entry that the package's name alone resolves to. */
  main?: string;
  alias?(id: string): string | string[];
}

/** The part of a loader's settings that packages live in. */
export interface PackageRegistry extends PackageDefaults {
  /** By name, without a prototype. `core` takes every id that no other package claims. */
  packages: Record<string, Package> & { core: Package };
}

/** Modules that lie in one directory. */
export class Package {
  declare name: string;
  declare base: string;
  declare main?: string;
  declare alias?: PackageSettings["alias"];
  /** The records that have been found to belong to it, by id. */
  declare modules: Record<string, object>;

  constructor(
    private registry: PackageRegistry,
    settings: PackageSettings,
  ) {
    Object.assign(this, { modules: {} }, settings);
  }

  getBase(): string {
    return this.base || this.registry.packages.core.base;
  }
  getFilter() {
    return inherit(this, this.registry, "filter");
  }
  getTag() {
    return inherit(this, this.registry, "tag");
  }
  getCharset() {
    return inherit(this, this.registry, "charset");
  }
  isCombine() {
    return inherit(this, this.registry, "combine");
  }
  isIgnorePackageNameInUri() {
    return inherit(this, this.registry, "ignorePackageNameInUri");
  }
  getGroup() {
    return inherit(this, this.registry, "group");
  }
}

function inherit<Key extends keyof PackageDefaults>(
  own: PackageSettings,
  defaults: PackageDefaults,
  key: Key,
): PackageDefaults[Key] {
  const overrides: Partial<PackageDefaults> = own;
  const value = overrides[key];
  return value === undefined ? defaults[key] : value;
}

/** The package named by an id's first two segments, else the longest name that fits; none for an absolute URL. */
export function findPackage({ packages }: PackageRegistry, id: string) {
  let name = id.split("/", 2).join("/");
  if (!packages[name]) {
    name = id;
    while (name && !packages[name]) name = name.replace(/\/?[^/]*$/, "");
  }
  return name || id.includes("://") ? packages[name] : packages.core;
}

/** The package of a module; an absolute URL counts as one of its own, which doesn't combine. */
export function packageOf(
  module: { id: string; getPackage(): Package | undefined },
  registry: PackageRegistry,
) {
  return module.getPackage() || new Package(registry, { base: module.id, combine: false });
}

/** Adds a package, or updates the one of that name. The normalised name and base are written back to `settings`. */
export function addPackage(registry: PackageRegistry, key: string, settings: UnknownRecord) {
  const { packages } = registry;
  const name = absoluteUrl(`${settings.name || key}`).replace(/\/$/, "");
  const directory = settings.base || settings.path;
  settings.name = name;
  if (directory) settings.base = absoluteDirectory(`${directory}`);
  packages[name] = Object.assign(packages[name] || new Package(registry, {}), settings);
}

function absoluteDirectory(directory: string) {
  const path = directory.replace(/\\/g, "/").replace(/[^/]$/, "$&/");
  // Without a protocol it serves pages of either.
  return path.startsWith("//") ? path : absoluteUrl(path);
}
