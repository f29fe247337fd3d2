import type { Foreign } from "../../shared/foreign";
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

/** A module's exports. Rejects when a file fails, or hasn't come after `timeoutMs`: the framework would wait for ever. */
export const useModule = (framework: Tessel, id: string, timeoutMs: number) =>
  new Promise<Foreign>((resolve, reject) => {
    const fail = () => reject(new Error(`module not loaded: ${id}`));
    framework.use(id, { success: (_, value) => resolve(value), error: fail });
    setTimeout(fail, timeoutMs);
  });
