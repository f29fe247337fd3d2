import { assetsHost } from "../../shared/settings/cdn";

/** Tells the loader of a package that the page's seed doesn't name. */
export function addPackage(name: string, version: unknown) {
  const path = `//${assetsHost}/${name}/${version}/`;
  const settings = { debug: true, ignorePackageNameInUri: true, group: "lmr", modSpec: "1.0", version, path };
  window.require?.config("packages", { [name]: settings });
}
