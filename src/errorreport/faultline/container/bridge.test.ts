/*
 * Runs `callContainer` with the finder of `build5622` against a stubbed bridge.
 */
import { expect, test, vi } from "vitest";
import { build5622 } from "../builds";
import { selectBuild } from "../core/page-state";
import { callContainer } from "./bridge";

test("the container's result or failure reaches the caller, and its rejection nobody", () => {
  // Has to come before the first `appInfo()`, which caches its result; without an app version the
  // finder returns no bridge.
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue("Android 14 OrvqApp(VNDQ/10.12.0)");
  selectBuild(build5622());
  const [onSuccess, onFailure] = [vi.fn(), vi.fn()];
  // `lib` doesn't exist yet, so this call must add nothing to the lists compared below.
  callContainer("Device", "get", {}, onSuccess, onFailure);

  type Callback = (result: unknown) => void;
  const call = (_: string, method: string, __: object, succeed: Callback, fail: Callback) => {
    if (method === "get") return succeed('{"id":1}');
    if (method === "set") return succeed("ok");
    fail({ ret: ["HY_NO_HANDLER"] });
    return Promise.reject(new Error("no handler"));
  };
  vi.stubGlobal("lib", { breezel: { call } });
  // The empty method returns before the bridge is called.
  for (const method of ["get", "set", "unknown", ""])
    callContainer("Device", method, {}, onSuccess, onFailure);
  expect(onSuccess.mock.calls).toEqual([[{ id: 1 }], ["ok"]]);
  expect(onFailure.mock.calls).toEqual([[{ ret: ["HY_NO_HANDLER"] }]]);
});
