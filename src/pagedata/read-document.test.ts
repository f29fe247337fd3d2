/*
 * Pins down which values `readPageDocument` turns down and what it leaves of those it accepts.
 */
import { expect, test } from "vitest";
import { readPageDocument } from "./read-document";

// `hasMoreModules` counts only while `modules` is absent, so "x" isn't rescued by it. A list with
// entries needs at least one plain object, though an empty list passes.
test.each([
  [undefined],
  ["<html>"],
  [[]],
  [{}],
  [{ modules: "x", hasMoreModules: "true" }],
  [{ modules: {} }],
  [{ modules: [null, 7] }],
])("no page can be made of %j", (value) => expect(readPageDocument(value)).toBeUndefined());

// In the last row `amounts` keeps its null because that list doesn't consist of objects, while
// `items` and the nested `tags` lose theirs.
test.each([
  [{ modules: [] }, { modules: [] }],
  [{ hasMoreModules: "false" }, { hasMoreModules: "false", modules: [] }],
  [{ pageInfo: { pageStatus: "over" } }, { pageInfo: { pageStatus: "over" }, modules: [] }],
  [
    {
      modules: [null, { uuid: 1 }],
      data: { 1: "x", 2: { items: [null, { id: 1, tags: [{}, null] }], amounts: [1, null] } },
      pageInfo: "x",
      failApp: 3,
      allUI: [null],
      own: 1,
    },
    {
      modules: [{ uuid: 1 }],
      data: { 2: { items: [{ id: 1, tags: [{}] }], amounts: [1, null] } },
      allUI: [],
      own: 1,
    },
  ],
])("%j is read as %j", (value, expected) => expect(readPageDocument(value)).toEqual(expected));
