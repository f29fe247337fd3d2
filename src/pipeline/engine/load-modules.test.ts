import { expect, test } from "vitest";
import { createModuleLoader, type PageRequire } from "./load-modules";
import { fetchClasses } from "./module-classes";

/** A page loader that knows some modules; one that is missing, or requires a missing one, fails the request. */
function pageLoader(modules: Record<string, { requires?: string }>) {
  const requests: string[][] = [];
  const request: PageRequire = (ids, { success, error }) => {
    requests.push(ids);
    const failed = ids
      .map((id) => (modules[id] ? modules[id].requires : id))
      .filter((id) => id && !modules[id]);
    if (failed.length) error(...failed.map((id) => ({ id: id! })));
    else if (ids.length) success(...ids.map((id) => ({ default: `class of ${id}` })));
  };
  return { load: createModuleLoader(request), requests };
}

test.each([
  ["nothing to load", [], []],
  ["all in one request", ["a", "b", "a"], [["a", "b"]]],
  [
    "without the missing ones",
    ["a", "x", "b", "y"],
    [
      ["a", "x", "b", "y"],
      ["a", "b"],
    ],
  ],
  [
    "without those that require a missing one",
    ["a", "broken", "b"],
    [["a", "broken", "b"], ["a"], ["broken"], ["b"]],
  ],
])("%s", async (_, ids, expected) => {
  const { load, requests } = pageLoader({ a: {}, b: {}, broken: { requires: "x" } });
  const found = await load(ids);
  expect(Object.keys(found).sort()).toEqual(ids.includes("a") ? ["a", "b"] : []);
  expect(requests).toEqual(expected);

  requests.length = 0;
  await load(ids);
  expect(requests, "what can't be had is not asked for again").toEqual(ids.length ? [["a", "b"]] : []);
});

test("gives the classes of page modules by full name", async () => {
  const { load } = pageLoader({ "@orvq/pmod-a/index": {} });
  const classes = await fetchClasses(load, [{ fullName: "@orvq/pmod-a" }, { fullName: "@orvq/pmod-b" }]);
  expect(classes).toEqual({ "@orvq/pmod-a": "class of @orvq/pmod-a/index" });
});
