/*
 * Gives `renewSeed` a stored seed next to stubbed packages that the page knows, and checks the
 * seed after it was changed in place. The cases differ in which side has the newer version, and in
 * whether the page knows the package at all.
 */
import { afterEach, expect, test, vi } from "vitest";
import { renewSeed } from "./stored-seed";

afterEach(() => vi.unstubAllGlobals());

test("a stored screen's modules are fetched from where they lie now, and never in an older release", () => {
  const folder = (path: string) => ({ path, base: path });
  // 1.10.0 against the stored 1.9.0 shows that versions compare by number; as text, "1.10.0" would
  // sort first.
  const known = { version: "1.10.0", ...folder("//cdn/@o/known/1.10.0/1a2b3c4d/") };
  const older = { version: "1.9.0", ...folder("//cdn/@o/newer/1.9.0/1a2b3c4d/") };
  const same = { version: "1.9.0", ...folder("//cdn/@o/same/1.9.0/1a2b3c4d/") };
  const packages: Record<string, object> = { "@o/known": known, "@o/newer": older, "@o/same": same };
  vi.stubGlobal("rozadere", {
    getPackage: (name: string) => packages[name],
    getModule: (id: string) => ({ requires: /known|newer|same/.test(id) ? [] : undefined }),
  });
  const group = "lmr";
  const seed = {
    packages: {
      "@o/known": { group, version: "1.9.0", base: "//cdn/@o/known/1.9.0/99999999/" },
      "@o/newer": { group, version: "1.10.0", base: "//cdn/@o/newer/1.10.0/99999999/" },
      "@o/same": { group, version: "1.9.0", base: "//cdn/@o/same/1.9.0/99999999/" },
      "@o/own": { group, version: "1.0.0", path: "//cdn/@o/own/1.0.0/99999999/" },
      "@o/outside": { group, version: "2", path: "//cdn/deadbeef/" },
    },
    modules: {
      "@o/known/a": { requires: ["@o/gone/b"] },
      "@o/newer/a": { requires: ["@o/new/b"] },
      "@o/same/a": { requires: ["@o/gone/b"] },
      "@o/own/c": { requires: ["@o/own/d"] },
    },
  };
  renewSeed({ seed });
  expect(seed).toMatchObject({
    packages: {
      "@o/known": { group, ...known },
      "@o/newer": { group, version: "1.10.0", ...folder("//cdn/@o/newer/1.10.0/") },
      "@o/same": { group, ...same },
      "@o/own": { group, version: "1.0.0", ...folder("//cdn/@o/own/1.0.0/") },
      "@o/outside": { group, version: "2", ...folder("//cdn/deadbeef/") },
    },
  });
  expect(Object.keys(seed.modules)).toEqual(["@o/newer/a", "@o/own/c"]);
  // Without a seed the call must simply not throw.
  renewSeed({});

  // With this flag set, the stored 1.2.0 folder stays although the page knows 1.10.0; only its
  // last segment is dropped.
  vi.stubGlobal("__isZcache", true);
  const offline = { packages: { "@o/known": { path: "//cdn/@o/known/1.2.0/99999999/" } } };
  renewSeed({ seed: offline });
  expect(offline.packages["@o/known"]).toMatchObject(folder("//cdn/@o/known/1.2.0/"));
});
