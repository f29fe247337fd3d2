import { globalScope } from "../shared/runtime";
import { isTrue } from "../shared/values/flags";
import { asRecord, asString } from "../shared/values/objects";
import { compareVersions } from "../shared/values/versions";
import type { PageDocument } from "./page-document";

/** What a changed file gets into its path, at the end of its package's. */
const digest = /(\/\d+(?:\.\d+)+\/)[\da-f]{8}\/$/;

/**
 * For a screen of an earlier visit or from a fallback file. Deployments move the modules' files, so where the page's
 * loader knows the same release of a package, or a later one, that holds. Of all others, the path without the digest
 * leads to the newest files.
 */
export function renewSeed({ seed }: PageDocument) {
  const { packages, modules } = asRecord(seed);
  const requirements = asRecord(modules);
  // A shell in the app's offline package may be older still.
  const loader = isTrue(globalScope.__isZcache) ? undefined : globalScope.rozadere;
  for (const [name, entry] of Object.entries(asRecord(packages))) {
    const stored = asRecord(entry);
    const known = asRecord(loader?.getPackage(name));
    const version = known.version || stored.version;
    if (known.base && compareVersions(String(version), String(stored.version)) >= 0) {
      Object.assign(stored, { version, base: known.base, path: known.base });
      for (const id of Object.keys(requirements))
        if (id.startsWith(`${name}/`) && loader?.getModule(id).requires) delete requirements[id];
    } else {
      const folder = asString(stored.base || stored.path).replace(digest, "$1");
      Object.assign(stored, { base: folder, path: folder });
    }
  }
}
