import { globalScope } from "../shared/runtime";
import { isTrue } from "../shared/values/flags";
import { asRecord, asString } from "../shared/values/objects";
import type { PageDocument } from "./page-document";

/** What a changed file gets into its path, at the end of its package's. */
const digest = /(\/\d+(?:\.\d+)+\/)[\da-f]{8}\/$/;

/**
 * For a screen of an earlier visit or from a fallback file: a deployment since then has moved the modules' files. What
 * the page's loader knows is of today. Of other packages, the path without the digest leads to the newest files.
 */
export function renewSeed({ seed }: PageDocument) {
  const { packages, modules } = asRecord(seed);
  // A shell in the app's offline package may be older still.
  const loader = isTrue(globalScope.__isZcache) ? undefined : globalScope.rozadere;
  for (const [name, stored] of Object.entries(asRecord(packages))) {
    const { base, path, version } = asRecord(stored);
    const known = asRecord(loader?.getPackage(name));
    const folder = known.base || asString(base || path).replace(digest, "$1");
    Object.assign(asRecord(stored), { version: known.version || version, base: folder, path: folder });
  }
  for (const id of Object.keys(asRecord(modules)))
    if (loader?.getModule(id).requires) delete asRecord(modules)[id];
}
