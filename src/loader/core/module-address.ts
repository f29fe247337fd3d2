import type { Module } from "./module-record";
import { Config } from "./settings";

/** The address of a module's own file. */
export function getUri(this: Module) {
  return (this.uri = withoutRepeatedVersion(Config.resolveModFn(this).replace(/\\/g, "/")));
}

/** How addresses are formed unless the page's settings say otherwise. */
export function defaultAddress(module: Module) {
  const extension = `.${module.getType()}`;
  const tag = module.getTag();
  return fileAddress(module, extension) + (tag ? `?t=${tag}${extension}` : "");
}

function fileAddress(module: Module, extension: string) {
  const id = module.id.replace(/\.css$/, "");
  const owner = module.getPackage();
  if (!owner) return id + extension;
  const base = owner.getBase();
  const filter = owner.getFilter();
  const name = owner.name === "core" ? "" : owner.name;
  const path =
    module.path ||
    (typeof filter === "function"
      ? filter(id, module.getType())
      : id + (filter ? `-${filter}` : "") + extension);
  if (id === name) return base.replace(/\/$/, "") + path.slice(name.length);
  const isNamedTwice = owner.isIgnorePackageNameInUri() && path.startsWith(`${name}/`);
  return base + (isNamedTwice ? path.slice(name.length + 1) : path);
}

/** A package's directory and the path in it may both name a version; the first one counts. */
export function withoutRepeatedVersion(address: string) {
  return address.replace(/(\/\d+\.\d+\.\d+\/(?:.*\/)?)\d+\.\d+\.\d+\//, "$1");
}
