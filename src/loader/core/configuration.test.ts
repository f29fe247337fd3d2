/*
 * Checks the same kinds of settings on the one loader imported from ./loader, which the tests here
 * share. They change it through config and add, then look at the address of a module record or at
 * the values that request delivers. Warnings are read back through said, so their number and order
 * can be checked too.
 */
import { expect, test } from "vitest";
import { loader } from "./loader";
import { loaderForTests } from "./loader-for-tests";

/**
 * Taken off the loader and called bare, these functions must work without it as their receiver.
 */
const { config, getModule, add } = loader;
const { request, said } = loaderForTests();
const { origin } = location;

const picture = { path: "//g.x.com/picture/3.1.0/", ignorePackageNameInUri: true };

// An id equal to its package's name loses the slash after the base: //x.com/a/ and a-min.js give
// //x.com/a-min.js. A tag is followed by the extension once more, so 7 becomes ?t=7.js. Of the
// versions 10.0.29, 1.2.3 and 4.5.6 in one address, only the last is dropped.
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
])("%s with %j lies at %s", (id, settings, address) => {
  // Modules named before their packages have to find them.
  config(Object.fromEntries(Object.entries(settings).reverse()));
  expect(getModule(id).getUri()).toBe(address);
});

test("a package may change, and all may go", () => {
  config({ packages: { a: { base: "//old/" } } });
  // getUri looks up the package at each call, so this one record follows both changes below.
  const module = getModule("a/b");
  expect(module.getUri()).toBe("//old/a/b.js");
  config("packages", { a: { base: "//new/" } });
  expect(module.getUri()).toBe("//new/a/b.js");
  config("packages", null);
  expect(Object.keys(config("packages") as object)).toEqual(["core"]);
  expect(module.getUri()).toBe(`${config("base")}a/b.js`);
});

test("an id has the value of the first module it stands for", async () => {
  config("alias", { both: ["one", "", "two"], main: "one" });
  config("packages", { "@o/p": { path: "/", main: "lib/index" } });
  for (const id of ["one", "two", "@o/p/lib/index"]) add(id, () => id);
  expect(await request("both", "main", "@o/p")).toEqual(["one", "one", "@o/p/lib/index"]);
  // The value of both comes from one alone, yet two must have run as well.
  expect(getModule("two").status).toBe(loader.Loader.Status.INITIALIZED);

  // For text!note the loader runs this plugin's factory and calls its alias with "note" and
  // "text", which gives the id text/note.
  add("text", () => ({
    alias: (_loader: unknown, resource: string, plugin: string) => `${plugin}/${resource}`,
  }));
  add("text/note", () => "a note");
  expect(await request("text!note")).toEqual(["a note"]);
});

test("modules that stand for each other end in one warning", async () => {
  config("alias", { here: ["there", "real"], there: ["here", "other"] });
  for (const id of ["real", "other"]) add(id, () => id);
  // While here is being resolved its own list is empty, so there yields just other, and here
  // becomes other, then real.
  expect(await request("here")).toEqual(["other"]);
  // Counted before the next request, since starting from there produces a warning of its own.
  expect(said("warn")).toHaveLength(1);
  expect(await request("there")).toEqual(["real"]);
});

test("nonsense in a seed costs only itself", async () => {
  add("good", () => "good");
  add("fine", ["good"], (require: any) => require("good"));
  for (const seed of [null, 7, "text", [], { packages: "text", modules: 7, requires: null, alias: ["a"] }])
    config(seed);
  config({
    packages: { broken: null, wrong: 5, empty: {}, "@o/right": { path: "//x/" } },
    modules: { fine: { requires: [null, 5, "", "good"] }, odd: "text", none: null },
    alias: { odd: [undefined] },
  });
  expect(getModule("@o/right/a").getUri()).toBe("//x/@o/right/a.js");
  expect(await request("fine")).toEqual(["good"]);
  // The package warning comes first because config reports it at once, while bad ids surface only
  // when the dependencies of fine are read.
  expect(said("warn").join()).toMatch(/unusable 5.*unusable id null.*unusable id 5/);
});
