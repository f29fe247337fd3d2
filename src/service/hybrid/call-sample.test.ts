import { expect, test, vi } from "vitest";
import { openLayer } from "./layer-for-tests";

test("one page in fifty reports its calls", async () => {
  vi.spyOn(Math, "random").mockReturnValue(0.019);
  const record = vi.fn();
  vi.stubGlobal("tallyx", { record });
  const stop = vi.fn();
  openLayer(undefined, { audio: { stop } }).audio.stop(7);
  expect(stop).toHaveBeenCalledExactlyOnceWith(7);
  await vi.waitUntil(() => record.mock.calls.length);
  const gokey = "api=audio_stop&platform=web_Android";
  expect(record.mock.calls).toEqual([["/orvqhybrid.hybrid.callpercent", "EXP", gokey, "GET"]]);
  vi.spyOn(Math, "random").mockReturnValue(0.02);
  expect(openLayer()).not.toHaveProperty("_ori_toast");
});
