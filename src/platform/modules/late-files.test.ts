import { afterEach, expect, test, vi } from "vitest";
import { assetsHost } from "../../shared/settings/cdn";
import { whenLate } from "./late-files";

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test.each([
  ["our CDN", `https://${assetsHost}/??a.js,b.js`, 7500],
  ["some other host", "https://stat.example/hm.js", 3000],
])("a script of %s was slow (%s): a file is late after %i ms", (_, name, afterMs) => {
  vi.useFakeTimers();
  vi.spyOn(performance, "getEntriesByType").mockReturnValue([{ name, duration: 5000 } as PerformanceEntry]);
  const onLate = vi.fn();
  whenLate(onLate);
  vi.advanceTimersByTime(afterMs - 1);
  expect(onLate).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(onLate).toHaveBeenCalledOnce();
});
