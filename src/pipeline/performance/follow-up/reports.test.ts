import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { abilityContext } from "../../engine/ability-context-for-tests";
import laterPlugin from "../../entries/marketplace/performance-plugin";
import earlierPlugin from "../../entries/older/performance-plugin";
import { setQuery } from "../../shared/page-for-tests";
import { timedHooks } from "../first-screen-record";

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue("OrvqApp(VNDQ/10.0.0)");
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** Measures a page in the app, and returns the calls that the app has got, by name. */
async function visit(
  globals: object,
  { plugin = laterPlugin, deviceLevel = "medium" as any, screen = {} } = {},
) {
  const calls: Record<string, any> = {};
  const call2 = (name: string, params: unknown) => void (calls[name] = params);
  const call = (name: string, method: string, params: unknown, onSuccess: any) => {
    call2(`${name}.${method}`, params);
    onSuccess({ ms: 1 });
  };
  const all = { __inApp: true, Breezel: { isAvailable: true, call, call2 }, ...globals };
  for (const [name, value] of Object.entries(all)) vi.stubGlobal(name, value);
  const context = abilityContext();
  context.store.set("env.deviceLevel", deviceLevel);
  context.store.set("pageData.resultValue", screen);
  plugin.call(context, {});
  for (const name of timedHooks) context.hook(name, {} as any);
  await vi.advanceTimersByTimeAsync(2000);
  return calls;
}

const listsResources = { plugins: { "mosaiko-plugin-f2etech": { data: { prefetchZcache: " a,b " } } } };

test("the trace has the edge's stages, and the listed resources follow it", async () => {
  const tallyx = { _$: { spm: { spm_url: "a/1.b/2.c.d" } } };
  expect(
    await visit({ $mosaiko: listsResources, tallyx, $er_p: '{"startProcess":5,"skeletonLruCacheHit":1}' }),
  ).toMatchObject({
    "BZQPerformance.onProperty": {
      property: { hcSpmAB: "a.b", renderStrategy: "csr", skeleton_cache_hit: { matchCount: 1 } },
    },
    "BZQPerformance.onStage": { stage: { ER_startProcess: 5, navStart: performance.timing.navigationStart } },
    "ZCache.prefetch": { a: {}, b: {} },
  });
});

test("a page can switch the trace off, and a slow device prefetches nothing", async () => {
  const $mosaiko = { ...listsResources, customConfig: { useTracelog: "false" } };
  expect(await visit({ $mosaiko }, { deviceLevel: "low_end" })).toEqual({});
});

test.each([
  [{ cacheVer: "2" }, "home", 1],
  [{ cacheVer: "2", noClearCache: true }, "home", 0],
  [{ cacheVer: "1" }, "start", 1],
])("with %j and the menu %s, the container's bundle is cleared %i times", async (hckj, title, count) => {
  const clearCache = vi.fn();
  await visit({
    $mosaiko: { customConfig: { hckj }, $act: { barConfig: { menuItems: [{ title }] } } },
    __tavrix_environment__: {},
    __tavrixEnvConf__: { manifestVersion: "1", navData: { menuItems: [{ title: "home" }] } },
    tavrix: { manifest: { clearCache }, config: { bundleUrl: "u" } },
  });
  expect(clearCache.mock.calls).toEqual(Array(count).fill([{ url: "u" }]));
});

test.each([
  ["log_view=1&dvmt_task_id=1", [1, 0]],
  ["dvmt_task_id=1", [0, 1]],
])("?%s hands the record to the tuners' tool", async (query, counts) => {
  setQuery(query);
  const tool = { default: vi.fn(), nlgq: vi.fn() };
  await visit({ require: (_: unknown, onLoad: any) => onLoad(tool) });
  expect([tool.default.mock.calls.length, tool.nlgq.mock.calls.length]).toEqual(counts);
});

const sysInfo = { isOrvqIntranet: "true" };

test.each([
  [{ sysInfo }, 1],
  [{ sysInfo, isBottomData: true }, 0],
  [{ sysInfo: { isOrvqIntranet: "false" } }, 0],
])("with the data %j, the share panel's entry reports the record %i times", async (screen, count) => {
  const tool = { default: vi.fn() };
  const updateNavbar = vi.fn();
  window.addEventListener("updateArkNavbar", updateNavbar, { once: true });
  const calls = await visit({ require: (_: unknown, onLoad: any) => onLoad(tool) }, { screen });
  for (const target of ["copy_link", "ark_huichang_beta_reply"]) {
    const message = new Event(`Broadcast.Message.${calls["BZQBroadcast.createChannel"]?.instanceId}`);
    document.dispatchEvent(Object.assign(message, { param: { evt: "share", value: { target } } }));
  }
  expect(updateNavbar).toHaveBeenCalledTimes(count);
  expect(tool.default.mock.calls).toEqual(Array(count).fill([window.__perf, false]));
});

test("the earlier build has a shorter record, its own log view, and uploads test runs", async () => {
  setQuery("log_view=1&f2eTaskType=2001&caseId=7");
  const fetch = vi.fn(async (_url: string, _options: RequestInit) => {});
  const calls = await visit(
    { $mosaiko: { customConfig: { useTracelog: true } }, fetch },
    { plugin: earlierPlugin },
  );
  expect(window.__perf).not.toHaveProperty("hl");
  expect(calls["BZQPerformance.onProperty"].property).not.toHaveProperty("renderStrategy");
  expect(document.querySelector(".log-view")?.textContent).toContain("dl: medium");
  expect(fetch.mock.lastCall?.[1].body).toBe('{"f2eTaskType":2001,"caseId":"7","data":{"ms":1}}');
});
