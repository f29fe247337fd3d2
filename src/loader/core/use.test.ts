/*
 * Runs the loader's `use` from request to values, with functions in `files` standing for module
 * files: fetching an id calls its function, which defines the module through `add`. `requested`
 * gathers the addresses asked for, and `request` resolves to the modules' values or to the ids
 * that failed. Values made by `named` spell out what each factory received, so one text shows both
 * order and completeness.
 */
import { expect, test, vi } from "vitest";
import { loader } from "./loader";
import { loaderForTests } from "./loader-for-tests";

const { add, use, getModule, Loader } = loader;
const { files, requested, request, said } = loaderForTests();

/** A file that defines a module, whose value is its own name after those of its dependencies. */
const named = (id: string, ...requires: string[]) => {
  files[id] = () => add(id, requires, (require: any) => [...requires.map(require), id].join(">"));
};

test("dependencies are fetched round by round, and known ones at once", async () => {
  named("top", "left", "right");
  named("left", "leaf");
  named("right", "leaf");
  named("leaf");
  // `leaf` shows twice, once within the value of `left` and once within that of `right`, though
  // its file is asked for once.
  expect(await request("top")).toEqual(["leaf>left>leaf>right>top"]);
  expect(requested).toEqual(["/modules/??top.js", "/modules/??left.js,right.js", "/modules/??leaf.js"]);

  // Dependencies given in the settings are known before a file arrives, so one address holds all
  // four, depth first: `c`, which `a` needs, comes before `b`.
  loader.config({ requires: { "known/top": ["./a", "./b"], "known/a": ["./c"] } });
  for (const id of ["known/top", "known/a", "known/b", "known/c"]) named(id);
  await request("known/top");
  expect(requested.slice(3)).toEqual(["/modules/known/??top.js,a.js,c.js,b.js"]);
});

test("two requests for a module share its file", async () => {
  named("shared");
  expect(await Promise.all([request("shared"), request("shared")])).toEqual([["shared"], ["shared"]]);
  expect(requested).toHaveLength(1);
});

test.each([
  ["a pair", { one: ["two"], two: ["one"] }, "one,two"],
  ["a module with itself", { self: ["self"] }, "self"],
])("%s in a cycle both initialise, with one warning", async (_, modules, path) => {
  loader.config({ requires: modules });
  for (const [id, requires] of Object.entries(modules)) named(id, ...requires);
  const [id] = Object.keys(modules);
  // `join` writes an undefined dependency as nothing, so the check asks only for the module's own
  // name, whichever member of the cycle initialises first.
  expect((await request(id!))[0]).toContain(id);
  expect(said("warn")).toEqual([`find cyclic dependency between mods: ${path}`]);
});

test("a missing module is named, and what was left waiting for it can still be had", async () => {
  named("good", "late");
  named("late");
  // `good` arrives and reveals `late`, but a round with a failure fetches nothing more. The
  // request at the end of the test picks up from there.
  expect(await request("good", "gone")).toEqual({ failed: ["gone"] });
  expect(said("error")).toEqual([
    `gone is not loaded! can not find module in uri: ${location.origin}/modules/??good.js,gone.js`,
    "rozadere: load the following modules error",
    "gone",
  ]);
  expect(await request("good")).toEqual(["late>good"]);
});

test("a factory that throws fails those who need it, at every request", async () => {
  const thrown = vi.fn();
  loader.config("onModuleError", thrown);
  for (const id of ["broken", "worse"]) {
    files[id] = () =>
      add(id, () => {
        throw new Error("no");
      });
  }
  named("user", "broken");
  files.listed = () => add("listed", () => "unreached", { requires: ["worse"] });
  named("other");
  expect(await request("user")).toEqual({ failed: ["broken"] });
  expect(await request("listed")).toEqual({ failed: ["worse"] });
  // Only the modules whose own factories threw are reported, not `user` and `listed`, which merely
  // need them.
  expect(thrown.mock.calls.map(([{ type, module }]) => [type, module.id])).toEqual([
    ["init", "broken"],
    ["init", "worse"],
  ]);
  for (const [id, reason] of [
    ["user", "broken"],
    ["listed", "worse"],
  ] as const) {
    // Dependents stay at INITIALIZING, and asking for them again names the module that threw, not
    // the dependent.
    expect(getModule(id).status).toBe(Loader.Status.INITIALIZING);
    expect(await request(id)).toEqual({ failed: [reason] });
  }
  expect(await request("other")).toEqual(["other"]);
});

test("an error in one page's callback keeps no other request waiting", async () => {
  named("popular");
  // Without `preventDefault` the test runner would count the page's error as a failure of its own.
  const errors = vi.fn((event: ErrorEvent) => event.preventDefault());
  window.addEventListener("error", errors, { once: true });
  use("popular", () => {
    throw new Error("page");
  });
  expect(await request("popular")).toEqual(["popular"]);
  await vi.waitFor(() => expect(errors).toHaveBeenCalledOnce());
});

test("forms of a definition", async () => {
  // `require`, `exports` and `module` ask for the loader's own objects and are left out of
  // `requires`. This factory returns nothing, so what it put on `exports` is the value.
  add("dir/both", ["require", "exports", "module", "./near"], (_require: any, own: any) => {
    own.value = 1;
  });
  add("dir/near", () => "near");
  add("dir/values", (near: string) => `values of ${near}`, { requires: ["./near"] });
  add("dir/plain", { plain: true });
  add("dir/null", () => null);
  // The first definition stands: the values below still say `near`, and the second one only earns
  // a warning.
  add("dir/near", () => "second");
  files.anonymous = () => add(["dir/near"], (require: any) => `anonymous ${require("dir/near")}`);
  loader.config("combine", false);
  expect(await request("dir/both", "dir/values", "dir/plain", "dir/null", "anonymous")).toEqual([
    { value: 1 },
    "values of near",
    { plain: true },
    null,
    "anonymous near",
  ]);
  expect(getModule("dir/both").requires).toEqual(["./near"]);
  expect(said("warn")).toEqual(["dir/near is defined more than once"]);
});

test("ids in a text, and the names of one module", async () => {
  named("a");
  named("dir/index");
  const success = vi.fn();
  use(" a , dir/ ", { success });
  // Empty requests return without calling back, so `success` is called once in all.
  use("", success);
  use([], success);
  await vi.waitFor(() => expect(success).toHaveBeenCalledWith("a", "dir/index"));
  expect(success).toHaveBeenCalledOnce();
  expect(getModule("dir/index.js")).toBe(getModule("dir/"));
});
