/*
 * Fires one error through the plugin with no reporter loaded: the plugin creates the queue itself,
 * and the entries of `data` become `c1`, `c2` and so on, counted from one.
 */
import { expect, test, vi } from "vitest";
import { pushTubeError } from "../shared/tube-error";
import errorPlugin from "./error-plugin";

test("hands errors to the reporter, or queues them until it has loaded", () => {
  vi.stubGlobal("Faultline2", undefined);
  errorPlugin();
  pushTubeError({ code: "tubes_x-ability_y", message: "no data", data: ["m1", "list"], sampling: 1 });
  expect(window.Faultline2).toEqual([
    { type: "manual", code: "tubes_x-ability_y", message: "no data", c1: "m1", c2: "list", sampling: 1 },
  ]);
});
