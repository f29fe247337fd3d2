/*
 * Checks what a request hands out, from the walk through dependencies to cycles, failures and the
 * forms of a definition. Files come from `publish` or from a function in `files`, and `request`
 * yields the exports or the failed ids. Each test builds its own loaders, so the state it leaves
 * behind, such as a failed module, matters only to its own later requests.
 */
import { expect, test, vi } from "vitest";
import type { LocalRequire } from "../../../platform/contracts/loader";
import { createTestLoader } from "../loader-for-tests";

test("dependencies are fetched level by level, and known ones at once", async () => {
  const { loader, requested, publish, request } = createTestLoader();
  publish("top", "left", "right");
  publish("left", "leaf");
  publish("right", "leaf");
  publish("leaf");
  // Each export is made of those of the dependencies, followed by the module's own id. `leaf`
  // shows up twice, as `left` and `right` both use it, but its file is fetched once.
  expect(await request("top")).toEqual(["leaf>left>leaf>right>top"]);
  expect(requested).toEqual(["??top.js", "??left.js,right.js", "??leaf.js"]);

  loader.config({ requires: { "known/top": ["./a", "./b"], "known/a": ["./c"] } });
  for (const id of ["known/top", "known/a", "known/b", "known/c"]) publish(id);
  await request("known/top");
  // Four modules in one URL: `requires` is known beforehand, and the walk goes deep first, so `c`
  // comes between `a` and `b`.
  expect(requested.slice(3)).toEqual(["known/??top.js,a.js,c.js,b.js"]);
});

test("two requests for a module share its file", async () => {
  const { requested, publish, request } = createTestLoader();
  publish("shared");
  expect(await Promise.all([request("shared"), request("shared")])).toEqual([["shared"], ["shared"]]);
  expect(requested).toHaveLength(1);
});

test.each([
  ["a pair", { one: ["two"], two: ["one"] }, "one,two"],
  ["a module with itself", { self: ["self"] }, "self"],
])("%s in a cycle both initialise, with one warning", async (_, modules, path) => {
  const { loader, publish, request, logged } = createTestLoader();
  loader.config({ requires: modules });
  for (const [id, requires] of Object.entries(modules)) publish(id, ...requires);
  const [id = ""] = Object.keys(modules);
  expect(await request(id)).toEqual([expect.stringContaining(id)]);
  expect(logged("warn")).toEqual([`find cyclic dependency between mods: ${path}`]);
});

test("a missing module is named, and its neighbours can still be loaded", async () => {
  const { publish, request, logged } = createTestLoader();
  publish("good", "late");
  publish("late");
  expect(await request("good", "gone")).toEqual({ failed: ["gone"] });
  // The address is that of the combo: `failMissing` names the files the batch began with, not the
  // single ones fetched after it.
  expect(logged("error")).toEqual([
    `gone is not loaded! can not find module in uri: ${location.origin}/modules/??good.js,gone.js`,
    "rozadere: load the following modules error",
    "gone",
  ]);
  // `late` is fetched only now, as the loss of `gone` ended the first request before its next
  // step.
  expect(await request("good")).toEqual(["late>good"]);
});

test("a factory that throws fails those who need it, at every request", async () => {
  const { loader, files, publish, request } = createTestLoader();
  const thrown = vi.fn();
  loader.config("onModuleError", thrown);
  for (const id of ["broken", "worse"]) {
    files[id] = () =>
      loader.add(id, () => {
        throw new Error("no");
      });
  }
  publish("user", "broken");
  files.listed = () => loader.add("listed", () => "unreached", { requires: ["worse"] });
  publish("other");
  expect(await request("user")).toEqual({ failed: ["broken"] });
  expect(await request("listed")).toEqual({ failed: ["worse"] });
  expect(thrown.mock.calls.map(([{ type, module }]) => [type, module.id])).toEqual([
    ["init", "broken"],
    ["init", "worse"],
  ]);
  for (const [id, reason] of [
    ["user", "broken"],
    ["listed", "worse"],
  ] as const) {
    // Modules above the one that threw stay half initialised. A later request has to name the
    // culprit again, and not them.
    expect(loader.getModule(id).status).toBe(loader.Loader.Status.INITIALIZING);
    expect(await request(id)).toEqual({ failed: [reason] });
  }
  expect(await request("other")).toEqual(["other"]);
});

test("a failure deep down fails every module above it", async () => {
  const { loader, publish, request } = createTestLoader();
  loader.config("onModuleError", () => {});
  publish("a", "b");
  publish("b", "c");
  loader.add("c", () => {
    throw new Error("no");
  });
  for (const id of ["a", "a", "b"]) expect(await request(id)).toEqual({ failed: ["c"] });
});

test("instances share no state", async () => {
  const [first, second] = [createTestLoader(), createTestLoader()];
  first.loader.config({ tag: "1", packages: { a: { base: "//x/" } } });
  first.loader.add("a/b", () => "first");
  // Stays pending in the first loader. With a shared `Env`, the second loader's empty file would
  // take it as its own definition.
  first.loader.add(() => "anonymous");
  second.loader.config("combine", false);
  second.files["a/b"] = () => {};
  expect(await second.request("a/b")).toEqual({ failed: ["a/b"] });
  expect(second.requested).toEqual(["a/b.js"]);
  expect(await first.request("a/b")).toEqual(["first"]);
  // The first loader has made one request so far, and those of the second don't count.
  expect(new first.loader.Loader.ComboLoader().id).toBe("loader2");
});

test("an error in one page's callback keeps no other request waiting", async () => {
  const { loader, publish, request } = createTestLoader();
  publish("popular");
  // The page's error isn't swallowed but reaches `window`, where `preventDefault` keeps it from
  // being reported as uncaught.
  const errors = vi.fn((event: ErrorEvent) => event.preventDefault());
  window.addEventListener("error", errors, { once: true });
  loader.use("popular", () => {
    throw new Error("page");
  });
  expect(await request("popular")).toEqual(["popular"]);
  await vi.waitFor(() => expect(errors).toHaveBeenCalledOnce());
});

test("forms of a definition", async () => {
  const { loader, files, request, logged } = createTestLoader();
  loader.add(
    "dir/both",
    ["require", "exports", "module", "./near"],
    (_require: unknown, own: { value: number }) => {
      own.value = 1;
    },
  );
  loader.add("dir/near", () => "near");
  loader.add("dir/values", (near: string) => `values of ${near}`, { requires: ["./near"] });
  loader.add("dir/plain", { plain: true });
  loader.add("dir/null", () => null);
  loader.add("dir/near", () => "second");
  files.anonymous = () =>
    loader.add(["dir/near"], (require: LocalRequire) => `anonymous ${require("dir/near")}`);
  // `fetchFile` takes a definition without an id only from a file that is no combo.
  loader.config("combine", false);
  expect(await request("dir/both", "dir/values", "dir/plain", "dir/null", "anonymous")).toEqual([
    { value: 1 },
    "values of near",
    { plain: true },
    null,
    "anonymous near",
  ]);
  // `require`, `exports` and `module` are handed in by the loader and don't count as dependencies.
  expect(loader.getModule("dir/both").requires).toEqual(["./near"]);
  expect(logged("warn")).toEqual(["dir/near is defined more than once"]);
});

test("ids in a string, and the names of one module", async () => {
  const { loader, publish } = createTestLoader();
  publish("a");
  publish("dir/index");
  const success = vi.fn();
  loader.use(" a , dir/ ", { success });
  loader.use("", success);
  loader.use([], success);
  await vi.waitFor(() => expect(success).toHaveBeenCalledWith("a", "dir/index"));
  // All three calls share the callback, so a single call shows that `use` returns without a word
  // when there are no ids.
  expect(success).toHaveBeenCalledOnce();
  expect(loader.getModule("dir/index.js")).toBe(loader.getModule("dir/"));
});
