/*
 * Checks which addresses the loader would request for given settings and module ids. `plan` runs
 * the planning steps only, so the cases compare plain strings and fetch nothing. The first table
 * covers grouping, shared directories, tags and hosts; the second covers the limits at which a
 * list is cut.
 */
import { expect, test } from "vitest";
import { loader } from "./loader";
import { loaderForTests } from "./loader-for-tests";

loaderForTests();

/** What a page with these settings would request for modules, without loading anything. */
function plan(settings: object, ids: string[]) {
  loader.config(settings);
  const planner = loader.Loader.ComboLoader();
  const files = planner.getComboUris(planner.calculate(loader.Loader.Utils.createModules(ids)));
  return Object.values(files).flatMap((list) => list.map(({ uri }) => uri));
}

const numbered = (count: number) => Array.from({ length: count }, (_, index) => `@o/code/many/${index}`);
const lmr = { group: "lmr", ignorePackageNameInUri: true };
const packages = {
  "@o/code": { ...lmr, path: "//g.orvqcdn.com/code/1.0.0/" },
  "@o/comp": { ...lmr, path: "//g.orvqcdn.com/comp/2.0.0/" },
};

// The joined tag is the hash of "AB", taken from the last character: 5381 * 33 + 66 = 177639, then
// 177639 * 33 + 65 = 5862152. Style sheets form a list of their own, so theirs keeps the full
// package directory as its base.
test.each<[string, object, string[], string[]]>([
  [
    "packages of one group share an address",
    { packages },
    ["@o/code/a", "@o/comp/b", "@o/comp/c.css", "@o/code/d"],
    [
      "//g.orvqcdn.com/??code/1.0.0/a.js,comp/2.0.0/b.js,code/1.0.0/d.js",
      "//g.orvqcdn.com/comp/2.0.0/??c.css",
    ],
  ],
  [
    "a shared directory is named once",
    { packages },
    ["@o/code/lib/a", "@o/code/lib/b"],
    ["//g.orvqcdn.com/code/1.0.0/lib/??a.js,b.js"],
  ],
  [
    "tags are joined to one",
    {
      packages: {
        "@o/code": { ...packages["@o/code"], tag: "A" },
        "@o/comp": { ...packages["@o/comp"], tag: "B" },
      },
    },
    ["@o/code/a", "@o/comp/b"],
    ["//g.orvqcdn.com/??code/1.0.0/a.js,comp/2.0.0/b.js?t=5862152.js"],
  ],
  [
    "a package that doesn't combine",
    { packages: { "@o/code": { ...packages["@o/code"], combine: false, tag: "A" } } },
    ["@o/code/a", "@o/code/b", "//else.com/c.js"],
    [
      "//g.orvqcdn.com/code/1.0.0/a.js?t=A.js",
      "//g.orvqcdn.com/code/1.0.0/b.js?t=A.js",
      "http://else.com/c.js",
    ],
  ],
  [
    "the development host stands in once",
    { packages, useDailyAssets: true },
    ["@o/code/a"],
    ["//dev.g.orvqcdn.com/code/1.0.0/??a.js"],
  ],
])("%s", (_, settings, ids, expected) => {
  expect(plan(settings, ids)).toEqual(expected);
});

// With a limit of 80, the base takes 27 characters, "many/" 5 and "??" 2. Nine names of four
// characters with eight commas add 44, which makes 78; a tenth would make 83. Later names are
// longer, so fewer fit. A limit that is no number, or too small for one file, still lets one
// through per address.
test.each<[object, number[]]>([
  [{}, [40, 1]],
  [{ comboMaxFileNum: 12 }, [12, 12, 12, 5]],
  [{ comboMaxFileNum: "many" }, Array(41).fill(1)],
  [{ comboMaxUriLength: 80 }, [9, 8, 7, 7, 7, 3]],
  [{ comboMaxUriLength: 1 }, Array(41).fill(1)],
])("41 files with %j", (settings, expected) => {
  const addresses = plan({ packages, ...settings }, numbered(41));
  expect(addresses.map((address) => address.split(",").length)).toEqual(expected);
});
