import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { abilityContext, loaderWith } from "../../engine/ability-context-for-tests";
import { gatewayClient } from "../../engine/ability-modules";
import dataPlugin from "../../entries/cross-border/data-plugin";
import dataStep, { sources, TabDataLoader } from "../../entries/cross-border/data-step";
import { collectTubeErrors, setQuery } from "../../shared/page-for-tests";
import { crossBorderSolution } from "../../solutions/builds";
import { createSolution } from "../../solutions/solution";
import { tabKey, tabRequestUrl } from "./tab-prefetch";

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("__detectedDevice", "phone");
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  delete window.___tavrixDataPrefetch___;
});

const response = (title: string, more = {}) => ({ data: { resultValue: { title, modules: [], ...more } } });

test("the request, and a response that names the member with its screen", async () => {
  const gatx = vi.fn(() => ({
    data: { bizExtMap: { resultValueKey: "k" }, k: { title: "k", modules: [] } },
  }));
  const context = abilityContext({ gatx });
  await dataStep.call(context, {
    extraParamsOfCurrentEnv: '{"fcName":"other"}',
    handlerExtraParam: { no: 1 },
  });
  const [request] = gatx.mock.lastCall as any;
  expect(request).toMatchObject({ api: "gatx.lmg.jumbrel.api.pagerecommendservice" });
  expect([request.type, request.data.no, request.data.fcGroup, request.data.fcName]).toEqual([
    undefined,
    undefined,
    "lmg-fc-handler",
    "other",
  ]);
  expect(context.store.get("pageData.resultValue")?.title).toBe("k");
});

test.each([
  ["9.22.9", "delivers", { title: "gateway" }],
  ["9.23", "delivers", { title: "container", tavrixPrefetch: true }],
  ["9.23", "fails", { title: "gateway", tavrixPrefetch: true }],
  ["9.23", "stays silent", { title: "gateway", tavrixPrefetch: true }],
])("the container of app %s %s", async (appVersion, outcome, expected) => {
  const getData = (_: unknown, onSuccess: any, onFailure: any) => {
    if (outcome === "delivers") onSuccess(response("container"));
    if (outcome === "fails") onFailure();
  };
  const globals = {
    __inApp: true,
    __tavrix_environment__: {},
    tavrix: { environment: { appVersion }, dataPrefetch: { getData } },
  };
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value);
  const context = abilityContext({ gatx: () => response("gateway") });
  const request = sources.requestPageData(context, { url: "https://h.com/?prefetchKey=k" });
  await vi.advanceTimersByTimeAsync(3000);
  expect(await request).toEqual({ ...expected, modules: [] });
});

test("the fallback keeps the path as it is; all its modules are marked, and those with data excluded", async () => {
  const modules = [
    { uuid: "m4", fullName: "a" },
    { uuid: "m6", fullName: "a" },
  ];
  const jsonp = vi.fn(async (_url: string, _options: object) => ({
    modules,
    data: { m4: { x: 1 }, m5: {} },
    pageInfo: { $lmg: { a: 1 } },
  }));
  const context = abilityContext({ gatx: () => Promise.reject(new Error("down")), jsonp });
  const errors = collectTubeErrors();
  dataPlugin.call(context, {});
  await dataStep.call(context, { url: "https://h.com/a/" });
  const key = btoa("https://h.com/a/");
  const url = `//lmg-jumbrel.oss-accelerate.orvqcdn.com/bottom/${key}/device=phone/data.jsonp`;
  const jsonpCallbackFunctionName = `callback_${key}_device_phone`;
  expect(jsonp.mock.lastCall).toEqual([
    url,
    { url, method: "jsonp", timeout: 10_000, jsonpCallbackFunctionName },
  ]);
  expect(errors).toEqual([{ code: "tubes_data-ability_jumbrelRequestBottom", message: "down" }]);
  expect(context.store.get("pageData.excludes")).toEqual(["m4", "m5"]);
  expect(context.store.get("pageData.modules")?.map(({ bottomStatus }) => bottomStatus)).toEqual([
    { x: "screen-fe-bottom" },
    {},
  ]);
  expect(window.$lmg).toEqual({ a: 1 });
});

test.each([
  [false, 2],
  [true, 1],
])("the second screen follows by the clock alone; stopped: %s", async (isStopped, requestCount) => {
  const gatx = vi.fn(() => response("a", { hasMoreModules: "true" }));
  await dataStep.call(abilityContext({ gatx }), {});
  if (isStopped) window.dispatchEvent(new Event("stopPageDataRequest"));
  await vi.advanceTimersByTimeAsync(800);
  expect(gatx).toHaveBeenCalledTimes(requestCount);
});

test("a module that comes without data at first, and then again, doesn't end the page", async () => {
  const withoutData = { modules: [{ uuid: "m1", fullName: "a" }], data: { m1: null } };
  const screens = [
    ...[withoutData, withoutData, withoutData],
    { modules: [{ uuid: "m1", fullName: "a" }], data: { m1: { x: 1 } } },
    { modules: [{ uuid: "m2", fullName: "a" }], data: { m2: { x: 2 } } },
  ];
  const context = abilityContext({
    gatx: () => response("a", { hasMoreModules: "true", ...screens.shift() }),
  });
  await dataStep.call(context, {});
  await vi.advanceTimersByTimeAsync(4000);
  expect(context.store.get("pageData.data")).toEqual({ m1: { x: 1 }, m2: { x: 2 } });
});

test("a tab loader without its gateway client reports that, and yields nothing", async () => {
  vi.stubGlobal("require", () => {});
  const errors = collectTubeErrors();
  expect(await new TabDataLoader().getPageData({ url: "https://h.com/tab" })).toBeUndefined();
  expect(errors.map(({ code }) => code)).toEqual([
    "tubes_data-ability_jumbrelRequestBottom",
    "tubes_data-ability_fetchScreenDataError",
  ]);
});

test("a tab's URL takes over the query, but no key that occurs in it already", () => {
  setQuery("spm=a&zvh_pid=1&b=2&q=3");
  expect(tabRequestUrl("/tab?zvh_pid=9")).toBe("/tab?zvh_pid=9&spm=a&q=3");
  expect(tabKey("/tab?x=1&zvh_pid=9")).toBe("/tab?zvh_pid=9");
});

test("the data loader gets the options that pages declare for the marketplace's data ability", async () => {
  const step = vi.fn();
  const name = "@orvq/tubes-lmg-ability-data-loader";
  const declaration = {
    tubes: [{ package: name, entry: "tube" }],
    config: { "@orvq/tubes-vndq-ability-data": { url: "u" } },
  };
  const loader = loaderWith({ [gatewayClient]: {}, [`${name}/tube`]: { default: step } });
  createSolution(crossBorderSolution)(declaration, loader, {}).start();
  await vi.advanceTimersByTimeAsync(100);
  expect(step).toHaveBeenCalledWith({ url: "u" });
});
