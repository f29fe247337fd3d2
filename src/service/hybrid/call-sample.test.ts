import { expect, test, vi } from "vitest";
import { openLayer } from "./layer-for-tests";

test("one page in fifty reports its calls", async () => {
  vi.spyOn(Math, "random").mockReturnValue(0.019);
  (window as any).tallyx = { record: vi.fn() };
  openLayer().audio.stop(7);
  await vi.waitUntil(() => (window as any).tallyx.record.mock.calls.length);
  const details = "api=audio_stop&platform=web_Android";
  expect((window as any).tallyx.record.mock.calls).toEqual([
    ["/orvqhybrid.hybrid.callpercent", "EXP", details, "GET"],
  ]);
  delete (window as any).tallyx;
  vi.spyOn(Math, "random").mockReturnValue(0.02);
  expect(openLayer()._ori_toast).toBe(undefined);
});
