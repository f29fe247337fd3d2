import { typeOf } from "./ids";
import type { Package } from "./packages";

interface Locatable {
  id: string;
  /** Its file's path in the package, where that isn't formed from the id. */
  path?: string;
  getPackage(): Package | undefined;
  getTag(): string | undefined;
}

/** The URL of a module's own file. With a version tag it still ends in ".js" or ".css", which tells its type. */
export function moduleUrl(module: Locatable) {
  const extension = `.${typeOf(module.id)}`;
  const tag = module.getTag();
  return fileUrl(module, extension) + (tag ? `?t=${tag}${extension}` : "");
}

function fileUrl(module: Locatable, extension: string) {
  const id = module.id.replace(/\.css$/, "");
  const owner = module.getPackage();
  if (!owner) return id + extension;
  const base = owner.getBase();
  const filter = owner.getFilter();
  const name = owner.name === "core" ? "" : owner.name;
  const path =
    module.path ||
    (typeof filter === "function"
      ? filter(id, typeOf(module.id))
      : id + (filter ? `-${filter}` : "") + extension);
  if (id === name) return base.replace(/\/$/, "") + path.slice(name.length);
  const dropsName = owner.isIgnorePackageNameInUri() && path.startsWith(`${name}/`);
  return base + (dropsName ? path.slice(name.length + 1) : path);
}

/** A package's directory and the path in it may both name a version; the first one counts. */
export function withoutRepeatedVersion(url: string) {
  return url.replace(/(\/\d+\.\d+\.\d+\/(?:.*\/)?)\d+\.\d+\.\d+\//, "$1");
}
