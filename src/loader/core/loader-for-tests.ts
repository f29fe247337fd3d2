import { beforeEach, vi } from "vitest";
import { loader } from "./loader";
import { mods } from "./registry";
import { Config } from "./settings";

const settings = { ...Config };

/**
 * Before each test the loader knows nothing but where modules would lie. `files` plays the content network:
 * what an id's file does when it runs; ids that are not in it can't be loaded. `requested` lists the addresses.
 */
export function loaderForTests() {
  const files: Record<string, () => void> = {};
  const requested: string[] = [];

  beforeEach(() => {
    for (const id of Object.keys(mods)) delete mods[id];
    for (const id of Object.keys(files)) delete files[id];
    for (const key of Object.keys(Config)) delete Config[key];
    requested.length = 0;
    Object.assign(Config, settings, { packages: Object.create(null), combine: true });
    loader.config({ packages: { core: { base: "/modules/", group: "all" } } });
    Config.loadModsFn = ({ uri, mods }, { success, error }) => {
      requested.push(uri.replace(location.origin, ""));
      setTimeout(() => {
        const known = mods.filter(({ id }) => files[id]);
        for (const { id } of known) files[id]!();
        const end = known.length ? success : error;
        end?.call(document.body);
      });
    };
    for (const kind of ["warn", "error"] as const)
      vi.spyOn(console, kind)
        .mockReset()
        .mockImplementation(() => {});
  });

  return {
    files,
    requested,
    /** The values of modules, or the ids of the failed ones. */
    request(...ids: string[]): Promise<any> {
      return new Promise((resolve) => {
        loader.use(
          ids,
          (...values: unknown[]) => resolve(values),
          (...failed) => resolve({ failed: failed.map(({ id }) => id) }),
        );
      });
    },
    /** What the console has been told. */
    said: (kind: "warn" | "error") => vi.mocked(console[kind]).mock.calls.map((words) => words.join(" ")),
  };
}
