/*
 * Runs `ChannelDynamic` from its constructor to its callback, with a mock in place of the gateway
 * and served scripts in place of the content network. The helper below creates a client, records
 * the topics it emits and resolves with the response map, so a test can check the result and the
 * path that led to it. Tests set the gateway's answer first, because constructing a client already
 * starts the request.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ChannelDynamic, type ChannelDynamicOptions } from "./channel-dynamic";
import type { ClientOptions } from "./client-options";
import { fallbackScript, serveScripts } from "./requests/cdn-for-tests";
import type { ResponseItem } from "./requests/request-slot";

const gateway = vi.fn();

beforeEach(() => {
  vi.stubGlobal("lib", { gatx: { request: gateway, config: {} } });
});
// The gateway mock is shared by the tests, so its calls and answer must be cleared, as must the
// parameters that a test forces through `$mosaiko`.
afterEach(() => {
  vi.restoreAllMocks();
  gateway.mockReset();
  delete window.$mosaiko;
});

/**
 * The slot responses, keyed by slot id, lie under `data.resultValue` of the gateway's answer.
 */
const respondWith = (responses: object) =>
  gateway.mockImplementation(async (_, success) =>
    success({ ret: ["SUCCESS::调用成功"], data: { resultValue: responses } }),
  );

/** The response to one request, with the events on the way. */
function requestSlot(options: Partial<ChannelDynamicOptions> = {}) {
  return new Promise<{ responses: Record<string, ResponseItem>; events: string[] }>((resolve, reject) => {
    const events: string[] = [];
    const client = new ChannelDynamic({
      params: { appId: 7, device: "phone" },
      backupParams: ["device"],
      // The options come after the defaults and replace them whole: `params: {}` drops the
      // `appId`, and `callback: undefined` removes the callback.
      callback: (responses) => resolve({ responses, events }),
      errCallback: reject,
      ...options,
    });
    // The request has already started here. Listeners still hear what is emitted after its first
    // `await`, but would miss anything emitted while the constructor runs.
    for (const topic of ["error", "bottom-cdn", "response-item"] as const)
      client.on(topic, () => events.push(topic));
  });
}

test("a good response of the gateway is passed on, and the request carries the page view", async () => {
  const files = serveScripts(() => undefined);
  respondWith({ 7: { resId: "7", success: "true", data: [1] } });
  expect(await requestSlot()).toEqual({
    responses: { 7: { resId: "7", success: "true", data: [1] } },
    events: ["response-item"],
  });
  // The success flag may be the string "true"; no fallback file is asked for then.
  expect(files).toEqual([]);
  const { data, timeout, v } = gateway.mock.calls[0]![0];
  expect(data).toMatchObject({ appId: "7", resId: "7", backupParams: "device", _pvuuid: window.__pvuuid });
  expect([timeout, v]).toEqual([3000, "1.0"]);
});

const good = { resId: "7", success: true, data: ["fallback"] };
const missing = { resId: "7", success: false };

// The columns are the end of the title, the gateway's responses, the content of the fallback file
// (undefined for none), the response expected for slot 7, and the events in order. An empty map
// counts as an error of the gateway, whereas a response with `success: false` leads to the
// fallback without one. When the fallback fails too, the callback still gets a failed response
// instead of `errCallback` being called.
test.each<[string, object, unknown, object, string[]]>([
  ["has no response for the slot", {}, good, good, ["error", "bottom-cdn", "response-item"]],
  ["failed to fill the slot", { 7: missing }, good, good, ["bottom-cdn", "response-item"]],
  ["and the CDN are down", {}, undefined, missing, ["error", "bottom-cdn", "error"]],
  ["is down and the file is nonsense", {}, "<html>", missing, ["error", "bottom-cdn", "error"]],
])("when the gateway %s", async (_, responses, fallback, expected, events) => {
  respondWith(responses);
  const files = serveScripts(() => (fallback ? fallbackScript(fallback) : undefined));
  expect(await requestSlot()).toEqual({ responses: { 7: expected }, events });
  // `backupParams` holds just the name "device"; its value in the path comes from `params`.
  expect(files).toEqual(["//sortavi.orvqcdn.com/bottom/7/device=phone/data.jsonp"]);
});

test("a gateway that refuses is reported as an error, and the fallback file serves", async () => {
  gateway.mockImplementation(async (_, __, failure) => failure({ ret: ["FAIL::busy"], retType: -1 }));
  serveScripts(() => fallbackScript(good));
  const { responses, events } = await requestSlot();
  expect(responses).toEqual({ 7: good });
  // A refusal gives two "error" events, one more than an answer that lacks the slot.
  expect(events).toEqual(["error", "error", "bottom-cdn", "response-item"]);
});

// `directUseBackup` skips the gateway, and both clients start before the file has arrived, so they
// share its fetch. The copies must be separate objects, or a page that changes its data would
// change the other's.
test("the same slot requested twice at once is fetched once, and each has its own copy", async () => {
  const files = serveScripts(() => fallbackScript(good));
  const [one, other] = await Promise.all([
    requestSlot({ directUseBackup: true }),
    requestSlot({ directUseBackup: true }),
  ]);
  expect(files).toHaveLength(1);
  expect(gateway).not.toHaveBeenCalled();
  expect(other.responses).toEqual(one.responses);
  expect(other.responses[7]?.data).not.toBe(one.responses[7]?.data);
});

test("parameters: the page's forced ones win, the caller's win over those of plugins", async () => {
  respondWith({ 9: { resId: "9", success: true } });
  window.$mosaiko = { forceDynamicParams: { zvh_pid: "5", a: "forced" } };
  const extra = {
    // A plugin has to call `next`, or the request is never sent.
    argumentPreprocess({ config }: { config: ClientOptions }, next: () => void) {
      config.params = { ...config.params, b: "x" };
      next();
    },
  };
  // "none" names no built-in plugin and is skipped. `resId` 9 wins over `appId` 7 and is sent
  // under both names, and `curPageUrl` stays "own" although "utcp" offers a value.
  await requestSlot({
    params: { appId: 7, resId: 9, a: "own", curPageUrl: "own" },
    plugins: ["utcp", "none", extra],
  });
  const { data } = gateway.mock.calls[0]![0];
  expect(data).toMatchObject({
    appId: "9",
    resId: "9",
    a: "forced",
    b: "x",
    curPageUrl: "own",
    zvh_pid: "5",
  });
});

test("listeners hear which slot was asked for, and of whom", async () => {
  respondWith({ 7: good });
  const heard = await new Promise((resolve) => {
    const client = new ChannelDynamic({ params: { appId: 7 }, dataSource: "utcp", callback() {} });
    client.on("response-item", resolve);
  });
  // Fallback is enabled although the options don't mention it.
  const requestItem = expect.objectContaining({ resId: "7", enableBackup: true });
  expect(heard).toMatchObject({
    request: {
      requestSource: "utcp",
      requestItems: [requestItem],
      requestParams: { pvuuid: window.__pvuuid },
    },
    requestItem,
    responseItem: good,
    success: true,
    bottom: false,
  });
  expect(heard).toHaveProperty("request.ctx", window);
});

// Values up to 100 are taken as seconds and larger ones as milliseconds, so 100 becomes 100000
// while 101 stays 101. Without a value it is 3000.
test.each([
  ["2", 2000],
  [100, 100000],
  [101, 101],
  [undefined, 3000],
])("a timeout of %j is %i milliseconds", async (timeout, expected) => {
  respondWith({ 7: { resId: "7", success: true } });
  await requestSlot({ timeout });
  expect(gateway.mock.calls[0]![0].timeout).toBe(expected);
});

test("the overseas plugin asks for the page's language and region, also among the fallback files", async () => {
  window.g_config = { language: "en", pageConfig: { pageId: 3 } };
  // The empty answer forces the fallback, so one request shows both the gateway's parameters and
  // the file's path.
  respondWith({});
  const files = serveScripts(() => fallbackScript(good));
  await requestSlot({ plugins: ["oversea"], backupParams: undefined, dataSource: "overseas" });
  // Removed before the assertions, so that one that fails doesn't leave the setting to later
  // tests.
  delete window.g_config;
  expect(gateway.mock.calls[0]![0]).toMatchObject({
    api: "gatx.tropika.hippalon.service.SrtvRecommendService.recommend2",
    "x-i18n-language": "en",
    "x-i18n-regionID": "TW",
    data: { language: "en", regionID: "TW", pageId: 3, terminalType: 1 },
  });
  // The path contains the language although the test passes no `backupParams`.
  expect(files).toEqual(["//overseas-sortavi.orvqcdn.com/bottom/7/language=en/data.jsonp"]);
});

// These errors are thrown before anything is sent and reach the test through `errCallback`. `[7]`
// gets past the check for a missing id and fails the one for its type.
test.each([
  ["必须传入appId 或 resId", { params: {} }],
  ["传入的appId必须为字符串或数字", { params: { appId: [7] } }],
  ["必须传入回调函数", { callback: undefined }],
])("refused: %s", async (message, options) => {
  await expect(requestSlot(options)).rejects.toThrow(message);
});
