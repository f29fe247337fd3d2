import type { Tessel } from "./framework";

export type { Tessel };

/** Without the framework's seed, the global `TESSEL` is our loader, which has none of the helpers. */
const isFramework = (candidate: object | undefined): candidate is Tessel => !!candidate && "UA" in candidate;

/** The page's framework, if it has loaded the seed. */
export function findFramework() {
  const candidate: object | undefined = window.TESSEL;
  return isFramework(candidate) ? candidate : undefined;
}

/** The same, for code that can't run without it. */
export function pageFramework() {
  const framework = findFramework();
  if (!framework) throw new Error("This script needs the script tessel before it");
  return framework;
}
