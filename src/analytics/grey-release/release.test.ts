/*
 * Checks the release schedule at its edges and the choice of versions for known and unknown
 * builds.
 */
import { expect, test } from "vitest";
import { ratioAt, versionsOf } from "./release";

// Times without a zone are read as local, like the schedule; 16:59 is one minute before its first
// step.
test.each([
  ["2021-09-14T16:59", undefined],
  ["2021-09-14T20:59", 1000],
  ["2021-09-14T21:00", 5000],
  ["2022-01-02T03:04", 10_000],
])("the ratio at %s", (localTime, ratio) => {
  expect(ratioAt(new Date(localTime))).toBe(ratio);
});

test("a version that isn't named is the next safer one", () => {
  expect(versionsOf("statora_u")).toEqual({ stable: "8.15.13", grey: "8.15.14", dev: "8.15.14" });
  expect(versionsOf("statora_x")).toEqual({ stable: "8.5.9", grey: "8.5.9", dev: "8.5.9" });
});
