/*
 * Checks how settings become module addresses, aliases and warnings, end to end through
 * loader.config, getModule and request. Every test builds its own loader with createTestLoader, so
 * a package, alias or module defined in one is unknown to the next. That helper maps core to
 * /modules/, which is where ids without a package of their own end up. Addresses are compared as
 * strings without fetching anything, while the alias tests define modules with add and wait for
 * their exports.
 */
import { expect, test } from "vitest";
import { createTestLoader } from "../loader-for-tests";

const { origin } = location;

const picture = { path: "//g.x.com/picture/3.1.0/", ignorePackageNameInUri: true };

test.each<[string, object, string]>([
  ["foo/bar", {}, `${origin}/modules/foo/bar.js`],
  ["@o/picture@3/index", { packages: { "@o/picture@3": picture } }, "//g.x.com/picture/3.1.0/index.js"],
  ["@o/picture@3/index.css", { packages: { "@o/picture@3": picture } }, "//g.x.com/picture/3.1.0/index.css"],
  ["@o/p/index", { packages: { "@o/p": { base: "//g.x.com/1.0.0/" } } }, "//g.x.com/1.0.0/@o/p/index.js"],
  ["a/b/c", { packages: { a: { base: "/a" }, "a/b": { base: "/ab" } } }, `${origin}/ab/a/b/c.js`],
  ["a/bc/d", { packages: { a: { base: "/a" }, "a/b": { base: "/ab" } } }, `${origin}/a/a/bc/d.js`],
  ["a", { packages: { a: { base: "//x.com/a/", filter: "min" } } }, "//x.com/a-min.js"],
  ["a/i", { packages: { a: { base: "//x.com/" } }, filter: "min", tag: 7 }, "//x.com/a/i-min.js?t=7.js"],
  [
    "a/i",
    { packages: { a: { base: "//x.com/" } }, modules: { "a/i": { path: "else.js", tag: 8 } } },
    "//x.com/else.js?t=8.js",
  ],
  ["a/1.2.3/b/4.5.6/c", { packages: { a: { base: "//x.com/10.0.29/" } } }, "//x.com/10.0.29/a/1.2.3/b/c.js"],
  ["//x.com/a.js", {}, `${location.protocol}//x.com/a.js`],
  ["/x/", {}, `${origin}/x/index.js`],
])("%s with %j is at %s", (id, settings, url) => {
  const { loader } = createTestLoader();
  // Modules named before their packages have to find them.
  loader.config(Object.fromEntries(Object.entries(settings).reverse()));
  expect(loader.getModule(id).getUri()).toBe(url);
});

test("a package may change, and all may go", () => {
  const { loader } = createTestLoader();
  loader.config({ packages: { a: { base: "//old/" } } });
  // The same record is asked before and after each change, so an address kept from the first
  // getUri call would fail the later expectations.
  const module = loader.getModule("a/b");
  expect(module.getUri()).toBe("//old/a/b.js");
  loader.config("packages", { a: { base: "//new/" } });
  expect(module.getUri()).toBe("//new/a/b.js");
  // Null clears the registry but has to spare core, which then takes over a/b and also answers
  // config("base").
  loader.config("packages", null);
  expect(Object.keys(loader.config("packages") as object)).toEqual(["core"]);
  expect(module.getUri()).toBe(`${loader.config("base")}a/b.js`);
});

test("an alias has the exports of the first module it resolves to", async () => {
  const { loader, request } = createTestLoader();
  // The empty entry must be skipped without hiding two, which comes after it.
  loader.config("alias", { both: ["one", "", "two"], main: "one" });
  loader.config("packages", { "@o/p": { path: "/", main: "lib/index" } });
  for (const id of ["one", "two", "@o/p/lib/index"]) loader.add(id, () => id);
  expect(await request("both", "main", "@o/p")).toEqual(["one", "one", "@o/p/lib/index"]);
  expect(loader.getModule("two").status).toBe(loader.Loader.Status.INITIALIZED);

  loader.add("text", () => ({
    alias: (_loader: unknown, resource: string, plugin: string) => `${plugin}/${resource}`,
  }));
  loader.add("text/note", () => "a note");
  expect(await request("text!note")).toEqual(["a note"]);
});

test("aliases of each other end in one warning", async () => {
  const { loader, request, logged } = createTestLoader();
  // Each alias leads to the other first, so resolving either one comes back to its start and has
  // to stop there.
  loader.config("alias", { here: ["there", "real"], there: ["here", "other"] });
  for (const id of ["real", "other"]) loader.add(id, () => id);
  expect(await request("here")).toEqual(["other"]);
  expect(logged("warn")).toHaveLength(1);
  expect(await request("there")).toEqual(["real"]);
});

test("nonsense in a seed costs only itself", async () => {
  const { loader, request, logged } = createTestLoader();
  loader.add("good", () => "good");
  loader.add("fine", ["good"], (require: any) => require("good"));
  for (const seed of [null, 7, "text", [], { packages: "text", modules: 7, requires: null, alias: ["a"] }])
    loader.config(seed as object);
  loader.config({
    packages: { broken: null, wrong: 5, empty: {}, "@o/right": { path: "//x/" } },
    modules: { fine: { requires: [null, 5, "", "good"] }, odd: "text", none: null },
    alias: { odd: [undefined] },
  });
  expect(loader.getModule("@o/right/a").getUri()).toBe("//x/@o/right/a.js");
  expect(await request("fine")).toEqual(["good"]);
  expect(logged("warn").join()).toMatch(/unusable 5.*unusable id null.*unusable id 5/);
});

// The type checker enforces this one: if Config accepted the misspelt key, the directive below
// would have no error to expect and would itself be reported.
test("a misspelt setting doesn't compile", () => {
  // @ts-expect-error The setting is forceCssPoll.
  expect(createTestLoader().loader.Config.forceCSSPoll).toBeUndefined();
});
