import { afterEach, expect, test, vi } from "vitest";
import { assetsHost } from "../shared/settings/cdn";
import { retryWhenLate } from "./retry-when-late";

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test.each([
  ["our CDN", `https://${assetsHost}/??a.js,b.js`, 7500],
  ["some other host", "https://stat.example/hm.js", 3000],
])("a script of %s was slow (%s): a late module is requested again after %i ms", (_, name, afterMs) => {
  vi.useFakeTimers();
  vi.spyOn(performance, "getEntriesByType").mockReturnValue([{ name, duration: 5000 } as PerformanceEntry]);
  const retry = vi.fn();
  retryWhenLate({ retry }, "a");
  vi.advanceTimersByTime(afterMs - 1);
  expect(retry).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(retry).toHaveBeenCalledWith(["a"]);
});
