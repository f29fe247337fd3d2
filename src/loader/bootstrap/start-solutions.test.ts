/*
 * Runs the inline start scripts from the shell on a page whose globals are stubbed, and checks
 * what they require and when. Two tests use the fake loader of `run`, which records ids; the one
 * about a lost solution uses a test loader and fake timers, so that failure and retry really take
 * place. The stubs are undone after each test.
 */
import { afterEach, expect, test, vi } from "vitest";
import { startFailedEvent } from "../../shared/error-notice";
import { createTestLoader } from "../core/loader-for-tests";
import { startMallSolution, startMarketplaceSolution } from "../shell";
import { marketplaceSolution } from "./solutions";

afterEach(() => {
  vi.unstubAllGlobals();
});

interface ScriptCallbacks {
  success(): void;
  error(): void;
}

/** Runs an inline script on a page with a fake loader. `Set` is shadowed, since the test runner needs the real one. */
function run(script: string, { hasSet = true } = {}) {
  const required: string[] = [];
  const getScript = vi.fn<(url: string, callbacks: ScriptCallbacks) => void>();
  vi.stubGlobal("rozadere", { getScript });
  vi.stubGlobal("require", (ids: string[], callback: unknown) => {
    required.push(...ids);
    // The second argument may also be an object with an `error` handler, which isn't called here;
    // only a function counts as the callback of a module that has arrived.
    if (typeof callback === "function") callback();
  });
  // `Set` is a parameter of the built function, so passing undefined makes `typeof Set` give
  // "undefined" inside the script alone.
  new Function("Set", script)(hasSet ? Set : undefined);
  return { required, getScript };
}

test("solutions start at once in today's browsers", () => {
  expect(run(startMarketplaceSolution()).required).toEqual(["@orvq/psolution-vndq-solution/index"]);
  expect(run(startMallSolution()).required).toEqual(["@orvq/psolution-lmg-solution/index"]);
  expect(window.__needBabelPolyfill).toBe(false);
});

test("a page without its solution says so, and starts once that can be had", async () => {
  // Has to precede the script, whose retry is set with `setTimeout` and would otherwise wait in
  // real time.
  vi.useFakeTimers();
  const { loader, publish } = createTestLoader();
  vi.stubGlobal("rozadere", loader);
  vi.stubGlobal("require", loader.use);
  const onFailure = vi.fn();
  window.addEventListener(startFailedEvent, onFailure);
  new Function(startMarketplaceSolution())();
  await vi.advanceTimersByTimeAsync(1000);
  expect(onFailure).toHaveBeenCalledOnce();
  // Published only after the failure was reported, so the module can arrive by a retry alone,
  // which the next three seconds leave time for.
  publish(marketplaceSolution);
  await vi.advanceTimersByTimeAsync(3000);
  expect(loader.require(marketplaceSolution)).toBe(marketplaceSolution);
  window.removeEventListener(startFailedEvent, onFailure);
  vi.useRealTimers();
});

test("without Set the built-ins come first, and without them nothing starts", () => {
  const { required, getScript } = run(startMallSolution(), { hasSet: false });
  expect(window.__needBabelPolyfill).toBe(true);
  const [url, callbacks] = getScript.mock.lastCall ?? [];
  expect(url).toBe("//g.orvqcdn.com/@orvq/mui-built-ins/1.0.0/index.js");
  expect(callbacks?.error).toThrow("get script mui-built-ins failed. no err msg");
  expect(required).toEqual([]);
  callbacks?.success();
  expect(required).toEqual(["@orvq/mui-built-ins/index", "@orvq/psolution-lmg-solution/index"]);
});
