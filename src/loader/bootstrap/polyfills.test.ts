/*
 * Compares the polyfills with the browser's own built-ins by running one function twice in an
 * iframe and matching its JSON text. No expected values are written by hand: the native run
 * supplies them, so it must come before the deletions.
 */
import { expect, test } from "vitest";
import { installPolyfills } from "./polyfills";

/** Runs in a page of its own. */
async function useBuiltIns() {
  const set = new Set([1, 1, Number.NaN, Number.NaN, -0, "a"]);
  const seen: unknown[] = [];
  for (const value of set) {
    // Each item is deleted while the loop stands on it. All four of 1, NaN, 0 and "a" must still
    // be seen, and the set ends empty.
    seen.push(value);
    set.delete(value);
  }
  set.add("b").forEach((value, same) => {
    seen.push(value, same);
  });
  const order: unknown[] = [];
  await Promise.reject("no")
    .finally(() => order.push("finally"))
    .catch((reason) => order.push(reason));
  return JSON.stringify([
    seen.map(String),
    [set.size, set.has("a"), set.delete("a"), [...set.entries()]],
    Object.fromEntries([["a", 1]]),
    [1, [2, [3, [4]]]].flat(2),
    [1, 2].flatMap((value) => [value, [value]]),
    await Promise.allSettled([1, Promise.reject("no")]),
    order,
  ]);
}

test("missing built-ins arrive, and work like the browser's own", async () => {
  const page = document.body.appendChild(document.createElement("iframe")).contentWindow!.window;
  // The function travels as source text, so names like `Set` mean the iframe's globals; it can use
  // nothing from this module's scope.
  const use = () => page.eval(`(${useBuiltIns})()`);
  const expected = await use();
  page.eval(`
    delete window.Set;
    delete Object.fromEntries;
    delete Promise.allSettled;
    delete Promise.prototype.finally;
    delete Array.prototype.flat;
    delete Array.prototype.flatMap;
  `);
  await expect(use()).rejects.toThrow("Set is not defined");
  installPolyfills(page);
  expect(await use()).toBe(expected);
});
