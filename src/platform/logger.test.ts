/*
 * Checks that logger commands wait in the page-wide queue in call order, and that the types refuse
 * misspelt names and wrong arguments.
 */
import { expect, expectTypeOf, test, vi } from "vitest";
import type { LoggerCommands } from "./contracts/logger";
import { callLogger } from "./logger";

test("a command creates the queue, and keeps what is in it", () => {
  // Undefined counts as missing for `??=`, so the first call creates the array and the second
  // appends.
  vi.stubGlobal("tallyx_queue", undefined);
  callLogger("setPageSPM", "a", "b");
  callLogger("sendPV");
  expect(window.tallyx_queue).toEqual([
    { action: "tallyx.setPageSPM", arguments: ["a", "b"] },
    { action: "tallyx.sendPV", arguments: [] },
  ]);
});

// Checked by `tsc`.
test("misspelt names and wrong arguments don't compile", () => {
  expectTypeOf<"sendPv">().not.toExtend<Parameters<typeof callLogger>[0]>();
  expectTypeOf<NonNullable<Window["tallyx"]>>().not.toHaveProperty("sendPv");
  // Commands are typed as argument lists, hence `[42]` and not 42.
  expectTypeOf<[42]>().not.toExtend<LoggerCommands["sendPV"]>();
});
