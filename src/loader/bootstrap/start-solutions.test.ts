import { afterEach, expect, test, vi } from "vitest";
import { startMallSolution, startMarketplaceSolution } from "../shell";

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
    if (typeof callback === "function") callback();
  });
  new Function("Set", script)(hasSet ? Set : undefined);
  return { required, getScript };
}

test("solutions start at once in today's browsers", () => {
  expect(run(startMarketplaceSolution()).required).toEqual(["@orvq/psolution-vndq-solution/index"]);
  expect(run(startMallSolution()).required).toEqual(["@orvq/psolution-lmg-solution/index"]);
  expect(window.__needBabelPolyfill).toBe(false);
});

test("a solution that can't be had is asked for again, after longer and longer pauses", () => {
  vi.useFakeTimers();
  const retry = vi.fn();
  vi.stubGlobal("rozadere", { retry });
  vi.stubGlobal("require", (_: string[], { error }: { error(): void }) => error());
  const onFailure = vi.fn();
  window.addEventListener("solutionStartFailed", onFailure);
  new Function(startMarketplaceSolution())();
  expect(onFailure).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(20_000);
  expect(retry.mock.calls).toEqual(Array(2).fill([["@orvq/psolution-vndq-solution/index"]]));
  window.removeEventListener("solutionStartFailed", onFailure);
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
