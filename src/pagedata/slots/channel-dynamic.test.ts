import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { ChannelDynamic, type ChannelDynamicOptions } from "./channel-dynamic";
import { answerScripts, copyOf } from "./content-network-for-tests";

const page = window as any;
const gateway = vi.fn();

beforeEach(() => {
  page.lib = { gatx: { request: gateway, config: {} } };
});
afterEach(() => {
  vi.restoreAllMocks();
  gateway.mockReset();
  delete page.$mosaiko;
});

const answerWith = (answers: object) =>
  gateway.mockImplementation(async (_, success) =>
    success({ ret: ["SUCCESS::调用成功"], data: { resultValue: answers } }),
  );

/** The answer to one request, with the events on the way. */
function ask(options: Partial<ChannelDynamicOptions> = {}) {
  return new Promise<{ answers: any; events: string[] }>((resolve, reject) => {
    const events: string[] = [];
    const client = new ChannelDynamic({
      params: { appId: 7, device: "phone" },
      backupParams: ["device"],
      callback: (answers) => resolve({ answers, events }),
      errCallback: reject,
      ...options,
    });
    for (const topic of ["error", "bottom-cdn", "response-item"]) client.on(topic, () => events.push(topic));
  });
}

test("a good answer of the gateway is the answer, and the request carries the page view", async () => {
  const files = answerScripts(() => undefined);
  answerWith({ 7: { resId: "7", success: "true", data: [1] } });
  expect(await ask()).toEqual({
    answers: { 7: { resId: "7", success: "true", data: [1] } },
    events: ["response-item"],
  });
  expect(files).toEqual([]);
  const { data, timeout, v } = gateway.mock.calls[0]![0];
  expect(data).toMatchObject({ appId: "7", resId: "7", backupParams: "device", _pvuuid: page.__pvuuid });
  expect([timeout, v]).toEqual([3000, "1.0"]);
});

const good = { resId: "7", success: true, data: ["stored"] };
const missing = { resId: "7", success: false };

test.each<[string, any, any, object, string[]]>([
  ["has no answer for the slot", {}, good, good, ["error", "bottom-cdn", "response-item"]],
  ["failed to fill the slot", { 7: missing }, good, good, ["bottom-cdn", "response-item"]],
  ["and the content network are down", {}, undefined, missing, ["error", "bottom-cdn", "error"]],
  ["is down and the copy is nonsense", {}, "<html>", missing, ["error", "bottom-cdn", "error"]],
])("when the gateway %s", async (_, answers, copy, expected, events) => {
  answerWith(answers);
  const files = answerScripts(() => copy && copyOf(copy));
  expect(await ask()).toEqual({ answers: { 7: expected }, events });
  expect(files).toEqual(["//sortavi.orvqcdn.com/bottom/7/device=phone/data.jsonp"]);
});

test("a gateway that refuses is told as an error, and the stored copy serves", async () => {
  gateway.mockImplementation(async (_, __, failure) => failure({ ret: ["FAIL::busy"], retType: -1 }));
  answerScripts(() => copyOf(good));
  const { answers, events } = await ask();
  expect(answers).toEqual({ 7: good });
  expect(events).toEqual(["error", "error", "bottom-cdn", "response-item"]);
});

test("the same slot wanted twice at once is fetched once, and each has its own copy", async () => {
  const files = answerScripts(() => copyOf(good));
  const [one, other] = await Promise.all([ask({ directUseBackup: true }), ask({ directUseBackup: true })]);
  expect(files).toHaveLength(1);
  expect(gateway).not.toHaveBeenCalled();
  one.answers[7].data.push("changed");
  expect(other.answers[7].data).toEqual(["stored"]);
});

test("parameters: the page's forced ones win, the caller's win over those of plugins", async () => {
  answerWith({ 9: { resId: "9", success: true } });
  page.$mosaiko = { forceDynamicParams: { zvh_pid: "5", a: "forced" } };
  const extra = {
    argumentPreprocess({ config }: any, next: () => void) {
      config.params.b = "x";
      next();
    },
  };
  await ask({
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

test.each([
  ["2", 2000],
  [100, 100000],
  [101, 101],
  [undefined, 3000],
])("a time-out of %j is %i milliseconds", async (timeout, expected) => {
  answerWith({ 7: { resId: "7", success: true } });
  await ask({ timeout });
  expect(gateway.mock.calls[0]![0].timeout).toBe(expected);
});

test("the overseas plugin asks for the page's language and region, also among the stored copies", async () => {
  page.g_config = { language: "en", pageConfig: { pageId: 3 } };
  answerWith({});
  const files = answerScripts(() => copyOf(good));
  await ask({ plugins: ["oversea"], backupParams: undefined, dataSource: "overseas" });
  delete page.g_config;
  expect(gateway.mock.calls[0]![0]).toMatchObject({
    api: "gatx.tropika.hippalon.service.SrtvRecommendService.recommend2",
    "x-i18n-language": "en",
    "x-i18n-regionID": "TW",
    data: { language: "en", regionID: "TW", pageId: 3, terminalType: 1 },
  });
  expect(files).toEqual(["//overseas-sortavi.orvqcdn.com/bottom/7/language=en/data.jsonp"]);
});

test.each([
  ["必须传入appId 或 resId", { params: {} }],
  ["传入的appId必须为字符串或数字", { params: { appId: [7] } }],
  ["必须传入回调函数", { callback: undefined }],
])("refused: %s", async (message, options) => {
  await expect(ask(options)).rejects.toThrow(message);
});
