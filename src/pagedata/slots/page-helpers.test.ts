/*
 * Pins down that `each` walks iterables with a length by index, but plain objects by key even if
 * they have a `length`.
 */
import { expect, test } from "vitest";
import { each } from "./page-helpers";

test.each([
  ["an array", ["a", "stop", "c"], [0, 1]],
  ["a typed array", new Uint8Array(2), [0, 1]],
  ["data with a length", { length: 0, a: "stop", b: 1 }, ["length", "a"]],
])("each visits %s until it gets false", (_, collection, expected) => {
  const visited: unknown[] = [];
  each(collection, (key, value) => {
    visited.push(key);
    return value !== "stop";
  });
  expect(visited).toEqual(expected);
});
