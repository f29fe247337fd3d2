/*
 * Follows a page-data request through its sources: the app's container, the gateway, and what
 * happens when the visitor leaves meanwhile. The helper `request` runs one request under fake
 * timers and returns both the document and what the gateway was sent, so a test can tell which
 * source delivered. Globals stubbed per test play the app; `afterEach` takes them away again along
 * with the stored device id.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { GatewayRequestParams } from "../../../service/api";
import { watchDeparture } from "../../../shared/departure";
import { abilityContext } from "../../engine/ability-context-for-tests";
import { sources } from "../../entries/marketplace/data-sources";
import { collectTubeErrors } from "../../shared/page-for-tests";

const url = "https://pages.vendaro.com/act/x?zvh_pid=a-2&orvqdeviceid=d1";

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.stubGlobal("__detectedDevice", "phone");
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  localStorage.clear();
});

const response = (title: string, more = {}) => ({ data: { resultValue: { title, modules: [] } }, ...more });

/** Requests a screen while timers run; returns the document and the gateway request. */
async function request(options = {}, gateway: unknown = response("gateway")) {
  // The mock keeps its arguments, from which `sent` is read below; `sent` is undefined when the
  // container delivered and the gateway was not called.
  const gatx = vi.fn((_: GatewayRequestParams) => gateway);
  const pending = sources.requestPageData(abilityContext({ gatx }), { url, excludes: "m1" }, options);
  // Exactly the time that a container gets to respond. With less, the row whose container stays
  // silent would wait for ever, as nothing else moves the fake clock.
  await vi.advanceTimersByTimeAsync(3000);
  return { document: await pending, sent: gatx.mock.calls[0]?.[0] };
}

test("the request to the service", async () => {
  document.cookie = "hng=CN%7Czh-CN";
  // `extraParams` is spread after the params, so "own" replaces the "m1" that the helper passes.
  const { sent } = await request({ extraParams: { excludes: "own" } });
  expect(sent).toEqual({
    api: "gatx.lumeria.jumbrel.core.service.route.PageRecommendService",
    v: "1.0",
    type: "GET",
    dataType: "jsonp",
    jsonpIncPrefix: "jumbrel",
    timeout: 5000,
    data: {
      url,
      cookie: "hng=CN|zh-CN",
      device: "phone",
      backupParams: "device",
      usePrefetch: false,
      orvqdeviceid: "d1",
      excludes: "own",
    },
  });
  // The id from the address is stored, and it stays there because the removal after reading runs
  // only for an address without one.
  expect(localStorage.getItem("orvqdeviceid")).toBe("d1");
});

const turboWeb = (preFetchData?: string) => ({
  TurboWeb: {},
  Breezel: {
    isAvailable: true,
    // Without `preFetchData` the bridge reports a failure; with it, even an empty or broken text
    // counts as a successful call, and the request code must find out that it holds no screen.
    call: (_plugin: string, _method: string, _params: object, ok: Function, failed: Function) =>
      preFetchData === undefined ? failed({ message: "none" }) : ok({ preFetchData }),
  },
});
const tavrix = (getData: Function) => ({ __tavrix_environment__: {}, tavrix: { dataPrefetch: { getData } } });
/**
 * The address has zvh_pid=a-2, which is on this list, so no key is made and the container is not
 * asked.
 */
const onTheList = { tavrixPrefetchConfig: { enable: "true", blackIds: "a-1,a-2" } };
const prefetch = { tavrixPrefetchConfig: { enable: "true" } };

// The columns are the name, the app's globals, the request options, the expected title and the
// expected prefetch type. A screen from TurboWeb has the type "gatx", although the gateway was not
// asked for it.
test.each<[string, object, object, string, string | undefined]>([
  ["an app without a prefetch", {}, {}, "gateway", undefined],
  ["TurboWeb", turboWeb(JSON.stringify(response("prefetched"))), {}, "prefetched", "gatx"],
  [
    "TurboWeb, not wanted",
    turboWeb(JSON.stringify(response("prefetched"))),
    { disablePrefetch: true },
    "gateway",
    undefined,
  ],
  ["TurboWeb without data", turboWeb("{}"), {}, "gateway", undefined],
  ["TurboWeb with nonsense", turboWeb("{"), {}, "gateway", undefined],
  ["TurboWeb that fails", turboWeb(), {}, "gateway", undefined],
  [
    "Tavrix",
    tavrix((_: unknown, ok: Function) => ok(response("prefetched"))),
    prefetch,
    "prefetched",
    "tavrix",
  ],
  [
    "Tavrix, black-listed",
    tavrix((_: unknown, ok: Function) => ok(response("x"))),
    onTheList,
    "gateway",
    undefined,
  ],
  ["Tavrix with nonsense", tavrix((_: unknown, ok: Function) => ok({})), prefetch, "gateway", undefined],
  ["TurboWeb with an empty document", turboWeb('{"data":{"resultValue":{}}}'), {}, "gateway", undefined],
  ["Tavrix that throws", tavrix(() => fail()), prefetch, "gateway", undefined],
  ["Tavrix that never responds", tavrix(() => {}), prefetch, "gateway", undefined],
])("in the app: %s", async (_, globals, options, title, prefetchType) => {
  // Together with the device "phone" from `beforeEach`, `__inApp` is what turns the prefetch on.
  for (const [name, value] of Object.entries({ __inApp: "true", ...globals })) vi.stubGlobal(name, value);
  const { document, sent } = await request(options);
  expect(document.title).toBe(title);
  expect(document.prefetchType).toBe(prefetchType);
  const isRefused = "disablePrefetch" in options;
  if (sent) {
    // A request that takes the prefetch lacks the field altogether, hence undefined and not false.
    expect(sent.ignorePrefetch).toBe(isRefused || undefined);
    expect(sent.data).toMatchObject(
      isRefused ? { ignorePrefetch: true } : { usePrefetch: true, queryWhitelist: "zvh_pid", zvh_pid: "a-2" },
    );
  }
});

test("the app may serve the gateway request itself from its prefetch", async () => {
  const served = response("x", { stat: { isPrefetch: "1" } });
  // Outside the app the flag in `stat` is ignored. The copy keeps the two requests from sharing a
  // screen, since the marks are written onto the screen itself.
  expect((await request({}, structuredClone(served))).document).toEqual({ title: "x", modules: [] });
  vi.stubGlobal("__inApp", true);
  expect((await request({}, served)).document).toEqual({
    title: "x",
    modules: [],
    gatxPrefetch: true,
    isPrefetch: true,
    prefetchType: "gatx",
  });
});

test("a request that the browser cancels as the visitor leaves is no failure, and is made again if they come back", async () => {
  const errors = collectTubeErrors();
  const jsonp = vi.fn();
  const gatx = vi.fn(async () => {
    // The mock counts the running call too, so the first request fails and the second succeeds.
    if (gatx.mock.calls.length === 1) throw new Error("cancelled");
    return response("gateway");
  });
  const settled = vi.fn();
  const context = Object.assign(abilityContext({ gatx, jsonp }), { departure: watchDeparture() });
  // The same mock takes both outcomes, so a rejection during the absence would show up as well.
  sources.requestPageData(context, { url }).then(settled, settled);
  // Sent before the failure has reached the request's catch blocks, which run later as microtasks;
  // by then the departure must be under way.
  window.dispatchEvent(new Event("pagehide"));
  await vi.advanceTimersByTimeAsync(10);
  // The page's own first one, where it is left while it loads.
  window.dispatchEvent(new PageTransitionEvent("pageshow"));
  await vi.advanceTimersByTimeAsync(5000);
  // Still pending: neither settled, nor sent to the fallback file, nor reported as an error.
  expect([settled.mock.calls, jsonp.mock.calls, errors]).toEqual([[], [], []]);
  // `persisted` says that the browser has restored the page from its back/forward cache, so the
  // visitor is back and the loop asks again.
  window.dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }));
  await vi.advanceTimersByTimeAsync(10);
  expect(settled).toHaveBeenCalledWith({ title: "gateway", modules: [] });
});

/**
 * Lets an arrow function throw within an expression, as the row "Tavrix that throws" needs.
 */
function fail() {
  throw new Error("broken");
}
