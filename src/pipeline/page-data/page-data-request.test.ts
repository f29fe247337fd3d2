import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { abilityContext } from "../engine/ability-context-for-tests";
import { requestPageData } from "./page-data-request";

const page = window as any;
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
  for (const name of Object.keys(page)) if (name.startsWith("___")) delete page[name];
});

const answer = (title: string, more = {}) => ({ data: { resultValue: { title } }, ...more });

/** Asks for a screen while timers run; gives the document and what the gateway was asked. */
async function request(options = {}, gateway: unknown = answer("gateway")) {
  const gatx = vi.fn((_: any) => gateway);
  const asked = requestPageData(abilityContext({ gatx }), { url, excludes: "m1" }, options);
  await vi.advanceTimersByTimeAsync(3000);
  return { document: await asked, asked: gatx.mock.calls[0]?.[0] };
}

test("what the service is told", async () => {
  document.cookie = "hng=CN%7Czh-CN";
  const { asked } = await request({ extraParams: { excludes: "own" } });
  expect(asked).toEqual({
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
  expect(localStorage.getItem("orvqdeviceid")).toBe("d1");
});

const turboWeb = (preFetchData?: string) => ({
  TurboWeb: {},
  Breezel: {
    isAvailable: true,
    call: (_plugin: string, _method: string, _params: object, ok: Function, failed: Function) =>
      preFetchData === undefined ? failed({ message: "none" }) : ok({ preFetchData }),
  },
});
const tavrix = (getData: Function) => ({ __tavrix_environment__: {}, tavrix: { dataPrefetch: { getData } } });
const onTheList = { tavrixPrefetchConfig: { enable: "true", blackIds: "a-1,a-2" } };
const prefetch = { tavrixPrefetchConfig: { enable: "true" } };

test.each<[string, object, object, string, string | undefined]>([
  ["an app without a prefetch", {}, {}, "gateway", undefined],
  ["TurboWeb", turboWeb(JSON.stringify(answer("ahead"))), {}, "ahead", "gatx"],
  [
    "TurboWeb, not wanted",
    turboWeb(JSON.stringify(answer("ahead"))),
    { disablePrefetch: true },
    "gateway",
    undefined,
  ],
  ["TurboWeb without data", turboWeb("{}"), {}, "gateway", undefined],
  ["TurboWeb with nonsense", turboWeb("{"), {}, "gateway", undefined],
  ["TurboWeb that fails", turboWeb(), {}, "gateway", undefined],
  ["Tavrix", tavrix((_: unknown, ok: Function) => ok(answer("ahead"))), prefetch, "ahead", "tavrix"],
  [
    "Tavrix, black-listed",
    tavrix((_: unknown, ok: Function) => ok(answer("x"))),
    onTheList,
    "gateway",
    undefined,
  ],
  ["Tavrix with nonsense", tavrix((_: unknown, ok: Function) => ok({})), prefetch, "gateway", undefined],
  ["Tavrix that throws", tavrix(() => fail()), prefetch, "gateway", undefined],
  ["Tavrix that never answers", tavrix(() => {}), prefetch, "gateway", undefined],
])("in the app: %s", async (_, globals, options, title, prefetchType) => {
  for (const [name, value] of Object.entries({ __inApp: "true", ...globals })) vi.stubGlobal(name, value);
  const { document, asked } = await request(options);
  expect(document.title).toBe(title);
  expect(document.prefetchType).toBe(prefetchType);
  const isRefused = "disablePrefetch" in options;
  if (asked) {
    expect(asked.ignorePrefetch).toBe(isRefused || undefined);
    expect(asked.data).toMatchObject(
      isRefused ? { ignorePrefetch: true } : { usePrefetch: true, queryWhitelist: "zvh_pid", zvh_pid: "a-2" },
    );
  }
});

test("the app may answer the gateway call itself from its prefetch", async () => {
  const served = answer("x", { stat: { isPrefetch: "1" } });
  expect((await request({}, structuredClone(served))).document).toEqual({ title: "x" });
  vi.stubGlobal("__inApp", true);
  expect((await request({}, served)).document).toEqual({
    title: "x",
    gatxPrefetch: true,
    isPrefetch: true,
    prefetchType: "gatx",
  });
});

function fail() {
  throw new Error("broken");
}
