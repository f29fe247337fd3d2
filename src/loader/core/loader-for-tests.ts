import { vi } from "vitest";
import type { LocalRequire } from "../../platform/contracts/loader";
import { Loader } from "./loader";

/** A fresh loader on a fake CDN, with the console captured. */
export function createTestLoader() {
  const loader = new Loader();
  /** What each id's file does when it runs. A URL that names any other id is a 404 as a whole. */
  const files: Record<string, () => void> = {};
  const requested: string[] = [];
  /** URLs that match `hanging.pattern` get their response when the test calls `release`. */
  const hanging: { pattern?: RegExp; release: (() => void)[] } = { release: [] };

  loader.config({ combine: true, packages: { core: { base: "/modules/", group: "all" } } });
  loader.Config.loadModsFn = ({ uri, mods }, { success, error }) => {
    requested.push(uri.replace(`${location.origin}/modules/`, ""));
    const respond = () => {
      const isFound = mods.every(({ id }) => files[id]);
      if (isFound) for (const { id } of mods) files[id]?.();
      (isFound ? success : error)?.call(document.body);
    };
    if (hanging.pattern?.test(uri)) hanging.release.push(respond);
    else setTimeout(respond);
  };
  for (const level of ["warn", "error"] as const) {
    vi.spyOn(console, level)
      .mockReset()
      .mockImplementation(() => {});
  }

  return {
    loader,
    files,
    requested,
    hanging,
    /** Publishes a module that exports its id, after the exports of its dependencies: "leaf>top". */
    publish(id: string, ...requires: string[]) {
      const factory = (require: LocalRequire) => [...requires.map((other) => require(other)), id].join(">");
      files[id] = () => id.endsWith(".css") || loader.add(id, requires, factory);
    },
    /** Resolves to the exports of modules, or to the ids of the failed ones. */
    request: (...ids: string[]) =>
      new Promise((resolve) => {
        loader.use(
          ids,
          (...exports) => resolve(exports),
          (...failed) => resolve({ failed: failed.map(({ id }) => id) }),
        );
      }),
    logged: (level: "warn" | "error") => vi.mocked(console[level]).mock.calls.map((args) => args.join(" ")),
  };
}
