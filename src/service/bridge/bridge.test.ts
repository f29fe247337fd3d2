/*
 * Tests the bridge against a fake native channel, the mock `send` under `window.__breezel__`. The
 * channel is looked up once, when the bridge is created, so a test that wants an app sets it
 * before `installBreezel` runs. An existing bridge is kept and the ready flag blocks a second
 * event, so these globals are cleared before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { BreezelChannel } from "../../platform/hosts/breezel";
import { whenContainerReady } from "../../shared/apps/container-ready";
import { installBreezel } from "./install-breezel";

const send = vi.fn<BreezelChannel["send"]>();
const absent = { msg: "浏览器不支持 breezel", ret: ["HY_NOT_SUPPORT_DEVICE"] };

beforeEach(() => {
  window.Breezel = window.lib = window._BreezelReady = window.__breezel__ = undefined;
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.resetAllMocks();
});

test("in the app calls reach it as JSON, and their responses come back", async () => {
  window.__breezel__ = { send };
  const ready = vi.fn();
  whenContainerReady(ready);
  // The channel alone isn't enough: the callback waits until the bridge is installed and
  // `BreezelReady` is dispatched.
  expect(ready).not.toHaveBeenCalled();
  installBreezel();
  // The second install finds `_BreezelReady` set and dispatches nothing, so the waiting callback
  // runs once.
  installBreezel();
  expect(ready).toHaveBeenCalledTimes(1);
  whenContainerReady(ready);
  expect(ready).toHaveBeenCalledTimes(2);
  const { breezel } = window.lib!;
  expect(breezel).toBe(window.Breezel);

  send.mockImplementation((_plugin, method, _params, onDone) => onDone(method !== "bad", { method }));
  const callback = vi.fn();
  await expect(breezel!.call("A", "good", { x: 1 }, callback)).resolves.toEqual({ method: "good" });
  // Parameters that are a string already go out as they are, not encoded a second time; the fake
  // channel reports failure for "bad" only.
  await expect(breezel!.call("A", "bad", '{"x":1}', undefined, callback)).rejects.toEqual({ method: "bad" });
  // The name splits at its first dot, so "A.b.c" is plugin "A" with method "b.c".
  breezel!.call2!("A.b.c", {});
  expect(callback.mock.calls).toEqual([[{ method: "good" }], [{ method: "bad" }]]);
  expect(send.mock.calls.map((call) => call.slice(0, 3))).toEqual([
    ["A", "good", '{"x":1}'],
    ["A", "bad", '{"x":1}'],
    ["A", "b.c", "{}"],
  ]);
});

test("nothing waits for good for a bridge library that got lost; one that is late is no second start", () => {
  vi.useFakeTimers();
  window.__breezel__ = { send };
  const ready = vi.fn();
  whenContainerReady(ready);
  // The wait for a bridge ends after 3000 ms: nothing at 2999, the callback one millisecond later.
  vi.advanceTimersByTime(2999);
  expect(ready).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(ready).toHaveBeenCalledTimes(1);
  installBreezel();
  expect(ready).toHaveBeenCalledTimes(1);
});

test("a call that the app doesn't respond to in time has failed for good", async () => {
  window.__breezel__ = { send };
  installBreezel();
  const callback = vi.fn();
  // The last argument is a timeout of 1 ms, which runs out because `send` never responds by
  // itself.
  const call = window.Breezel!.call("A", "b", {}, callback, callback, 1);
  await expect(call).rejects.toHaveProperty("ret", ["HY_TIMEOUT"]);
  // Argument 3 of `send` is the response callback. The promise is rejected by now, so a late
  // success changes nothing.
  send.mock.lastCall![3](true, "late");
  await Promise.resolve();
  expect(callback).toHaveBeenCalledTimes(1);
});

test("a plain browser learns at once that there is no app, and gets nothing else", async () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  // Imported here and not at the top, because the module installs a bridge and fixes `isAvailable`
  // while it loads.
  const { call, call2, isAvailable } = await import("./safe-bridge");
  expect(console.warn).toHaveBeenCalledWith("load @orvq/lib-breezel");
  expect([isAvailable, window.Breezel!.isAvailable, window.lib]).toEqual([false, false, undefined]);
  const [succeeded, failed] = [vi.fn(), vi.fn()];
  call("A", "b", {}, succeeded, failed);
  call2("A.b", {}, succeeded, failed);
  // Nothing is awaited before this: both functions report the missing app synchronously, while the
  // bridge's own `call` rejects a promise.
  expect(failed.mock.calls).toEqual([[absent], [absent]]);
  await expect(window.Breezel!.call("A", "b", {})).rejects.toEqual(absent);
  expect(succeeded).not.toHaveBeenCalled();

  const older = { isAvailable: true, call: vi.fn() };
  window.Breezel = older;
  // A bridge without `call2` gets a plain `call` with the first two parts of the name.
  call2("A.b.c", { x: 1 }, succeeded, failed);
  expect(older.call).toHaveBeenCalledWith("A", "b", { x: 1 }, succeeded, failed);
});
