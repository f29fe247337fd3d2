/*
 * Runs deviceOneId() on the browser's own `localStorage`, and checks both the id it returns and
 * what it leaves stored.
 */
import { afterEach, expect, test } from "vitest";
import { deviceOneId } from "./device-one-id";

afterEach(() => localStorage.clear());

// In the third row both names are stored: `_oneId` is looked up first, so it wins and the other is
// removed.
test.each([
  [{ _oneId: "q", orvqdeviceid: "r" }, { orvqdeviceid: "old" }, { _oneId: "q" }, { _oneId: "q" }],
  [{ orvqdeviceid: "r" }, { _oneId: "old" }, { orvqdeviceid: "r" }, { orvqdeviceid: "r" }],
  [{}, { _oneId: "old", orvqdeviceid: "x" }, { _oneId: "old" }, { _oneId: "old" }],
  [{}, {}, {}, {}],
])("the query %j and the stored %j give %j", (query, stored, expected, storedAfterwards) => {
  for (const [name, value] of Object.entries(stored)) localStorage.setItem(name, value);
  expect(deviceOneId(query)).toEqual(expected);
  expect({ ...localStorage }).toEqual(storedAfterwards);
});
