import { afterEach, expect, test, vi } from "vitest";
import bus from "./event-bus";
import { fillEngineTrackParams } from "./track/engine-track-params";
import { checkModuleDowngrade, escapeHtml } from "./utils";

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test("escapes strings wherever they lie", () => {
  expect(escapeHtml({ list: [`<a b="'">&`, 1, null] })).toEqual({
    list: ["&lt;a b=&quot;&#39;&quot;&gt;&amp;", 1, null],
  });
});

test.each([
  [{ ret: "HY_SUCCESS", memoryInfo: { runtimeLevel: 3 } }, [true]],
  [{ ret: ["HY_SUCCESS"], deviceLevel: 2, runtimeLevel: 2 }, [false, 3]],
  [{ ret: "HY_FAILED" }, [false]],
  [null, [false, -1]],
  ["silence", [false, -1]],
])("on Android the rating %j gives the verdict %j", async (rating, verdict) => {
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue("Android");
  vi.stubGlobal("Breezel", {
    isAvailable: true,
    call: (...args: any[]) => rating === "silence" || args[3](rating),
  });
  expect(await new Promise((resolve) => checkModuleDowngrade("video", (...args) => resolve(args)))).toEqual(
    verdict,
  );
});

test("an engine module's parameter names become a descriptor", () => {
  const { trackParams } = fillEngineTrackParams({
    type: "EXP",
    trackParams: { _pitExpose: "itemId,pos", itemId: 5 },
  });
  expect(trackParams?.trackInfo).toBe("/lumeria_yxpt_common.common_exp.exp-----itemId=5&pos=-----GET");
});

test("the bus forgets handlers that were for once, or that listen no more", () => {
  const heard: string[] = [];
  bus.once("ping", () => heard.push("once"));
  bus.listenTo(bus, "ping", () => heard.push("listening"));
  bus.bind("ping", () => heard.push("bound"));
  bus.trigger("ping");
  bus.stopListening();
  bus.trigger("ping");
  expect(heard).toEqual(["once", "listening", "bound", "bound"]);
});
