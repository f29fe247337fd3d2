import type { Page } from "playwright";
import { expect, test } from "vitest";
import { text } from "../../../devserver/server/api.ts";
import { ApmProject } from "../../../devserver/services/apm/service.ts";
import {
  type BarePage,
  eventually,
  openMarketplace,
  requested,
  setHidden,
  type TestPage,
} from "../../support/index.ts";

const { marketplace, openBarePage, gotoBarePage, waitForRecords } = openMarketplace();

const pid = "64a1f0c2b7e94d3a8c5f6e10";
const id = expect.stringMatching(/^[\da-f]{12}4[\da-f]{3}[89ab][\da-f]{15}$/);
const digits = expect.stringMatching(/^[\d.]+$/);
const flushMs = 2000;
const project = () => marketplace.state(ApmProject);
const batches = () => marketplace.records.find({ path: /^\/apm_web_/ });
const lines = (type?: string) =>
  batches()
    .flatMap(({ entries }) => entries)
    .filter(({ t }) => !type || t === type);

/** A page whose stub holds a `create` with these options (as source code), and further calls. */
const monitored = (options = "", before = ""): BarePage => ({
  before: `_stlq_apm_namespace = "_apm"; _apm = function () { (_apm.q = _apm.q || []).push(arguments) };
    _apm("create", { pid: "${pid}", logLevel: 3, enablePerformance: false, ${options} }); ${before}`,
  scripts: ["kelvapm"],
});

const logged = (page: TestPage, message: string) => page.logs.filter((line) => line.includes(message)).length;
const ready = (page: TestPage, times = 1) => eventually(() => logged(page, "当前模块采样状态")).toBe(times);

async function open(options?: string, before?: string, more?: BarePage) {
  const page = await openBarePage({ ...monitored(options, before), clock: "paused", ...more });
  await ready(page);
  return page;
}

async function flush(page: Page, type: string, count: number) {
  await page.clock.runFor(flushMs);
  await eventually(() => lines(type)).toHaveLength(count);
  return lines(type);
}

const capture = (page: Page, message: string) => page.evaluate(`_apm("captureException", "${message}")`);

test("a visit: page view, timing, first input and errors arrive, first by POST and then by beacon", async () => {
  const page = await openBarePage({
    ...monitored(
      'enablePerformance: true, release: "7|a,b"',
      '_apm("set", "puid", "mei"); tallyx = { cna: "device" }',
    ),
    body: `<button onclick="for (let n = 0; n < 5; n++) setTimeout(() => { throw new RangeError('half \\ud83d') });
      Promise.reject('plain'); Promise.reject({})">Buy</button>`,
  });
  await ready(page);
  await page.click("button");
  await eventually(() => page.errors).toHaveLength(7);
  await page.evaluate(
    "new Promise((done) => new PerformanceObserver(done).observe({ type: 'first-input', buffered: true }))",
  );
  await page.goto("about:blank");
  await eventually(() => new Set(lines().map(({ t }) => t)).size).toBe(5);

  expect(lines("pv")).toEqual([
    {
      ...{ js_ver: "2.0.9", pid, sid: id, uid: id, puid: "mei", release: "7|a,b", cna: "device" },
      ...{ t: "pv", page: "http://www.vendaro.com/bare", times: "1", sampling: "100", pv_id: id },
      ...{ ct: expect.stringMatching(/g$/), sr: "390x844", vp: "390x844", auto: "Y", ctime: digits },
      ...{ enable_api: "Y", enable_error: "Y", enable_perf: "Y", enable_blank: "Y" },
    },
  ]);
  expect(lines("perf")).toMatchObject([
    { ssl: "0", fpt: digits, total: digits, navtype: "navigate", jump: "N" },
  ]);
  expect(lines("perf_fcp")).toMatchObject([{ fcp: digits }]);
  const thrown = lines("error").filter(({ name }) => name);
  expect(thrown.reduce((sum, { times }) => sum + Number(times), 0)).toBe(5);
  expect(thrown[0]).toMatchObject({
    name: "RangeError",
    msg: "Uncaught RangeError: half \ufffd",
    stack: expect.stringMatching(/^ +at /),
    line: digits,
  });
  expect(lines("error").flatMap(({ name, msg }) => (name ? [] : msg))).toEqual([
    "plain",
    "unhandledrejection",
  ]);
  expect(batches().filter(({ path }) => path === "/apm_web_logs")).toHaveLength(1);
});

test("a page without a load event has loaded all the same", async () => {
  const page = await openBarePage(
    monitored(
      "enablePerformance: true",
      `const { getEntriesByType } = performance;
      performance.getEntriesByType = (type) => getEntriesByType.call(performance, type).map((entry) =>
        type === "navigation" ? { ...entry.toJSON(), loadEventStart: 0, loadEventEnd: 0 } : entry);`,
    ),
  );
  await ready(page);
  await page.goto("about:blank");
  await eventually(() => lines("perf")).toMatchObject([
    { load: "0", total: expect.stringMatching(/^[1-9]/), jump: "N" },
  ]);
});

test("commands wait for `create`, trackers keep apart, and the SDK starts once however often it is loaded", async () => {
  const page = await openBarePage({
    before: `_apm = function () { (_apm.q = _apm.q || []).push(arguments) }; heard = [];
      _apm("captureException", { error: new TypeError("early") }); _apm("fire", "create", "held");
      _apm("on", "create", (first) => heard.push(first.name || first));`,
    scripts: ["kelvapm"],
    modules: ["@stlq/kelvapm/index"],
    clock: "paused",
  });
  const results = await page.evaluate(`{
    _apm("create", { pid: "${pid}", logLevel: 3, enablePerformance: false });
    _apm("shop.create", { tag: "shop" }); modules["@stlq/kelvapm/index"].init({ release: "never" });
    const yes = function (first, tracker) { return this === first && tracker.name === "shop" };
    const broken = () => { throw new Error("listener") };
    for (const listener of [broken, yes, yes]) _apm("shop.on", "go", listener);
    const fired = _apm("shop.fire", "go", {});
    _apm("shop.un", "go", yes);
    [heard, fired, _apm("shop.fire", "go", {}), _apm("fire", "go"), _apm("get", "tag"), _apm("shop.get", "tag"),
      _apm("a.b.get", "pid"), _apm("toString")];
  }`);
  expect(results).toEqual([["default", "held"], 2, 0, undefined, undefined, "shop", undefined, undefined]);
  await ready(page);
  const [error] = await flush(page, "error", 1);
  expect(error).toMatchObject({ name: "TypeError", msg: "early", auto: "N", tag: "shop" });
  expect([error?.release, page.errors]).toEqual([undefined, []]);
  await eventually(() => lines("pv")).toHaveLength(1);
});

test("API calls: failed ones carry their body without secrets, long values only their length", async () => {
  marketplace.addRoute({
    host: "www.vendaro.com",
    path: "/api/:status",
    handle: ({ params }) => text("ok", { status: Number(params.status), headers: { traceid: "t-1" } }),
  });
  marketplace.faults.set("/dropped", { silent: "drop" });
  const page = await open(
    `apiFilter: { rules: ["", /quiet/g, ({ log }) => log.rc === 202] }`,
    "copies = 0; Response.prototype.clone = () => { copies++ }",
  );
  await page.evaluate(`window.xhr = (method, url, body) => new Promise((done) => {
    const request = new XMLHttpRequest(); request.open(method, url); request.onloadend = done; request.send(body);
  }); 0`);
  const release = marketplace.faults.hold("slow");
  await page.evaluate(`window.slow = xhr("GET", "/api/200?slow"); 0`);
  await page.clock.runFor(31_000);
  release();
  await page.evaluate(`(async () => {
    await slow;
    await xhr("post", "/api/200?a=1?b&token=t0p", "fine");
    await xhr("POST", "/api/401", '{"nick":"mei","password":"t0p"}');
    await xhr("POST", "/api/500?" + "q".repeat(3000), "b".repeat(600000));
    for (const url of ["/quiet", "/quiet", "/api/202"]) await xhr("GET", url);
    await fetch("/dropped").catch(() => {});
    await fetch("/api/403", { method: "put", body: "pwd=t0p&n=1" });
  })()`);
  await eventually(() => logged(page, "collect")).toBe(9);
  const url = (status: number) => `http://www.vendaro.com/api/${status}`;
  const calls = await flush(page, "api", 4);
  expect(calls.sort((a, b) => Number(a.rc) - Number(b.rc))).toMatchObject([
    {
      url: url(200),
      method: "post",
      rt: "0",
      rc: "200",
      type: "1",
      traceid: "t-1",
      req_query: "a=1?b&token=",
    },
    { url: url(401), req_body: '{"nick":"mei","password":""}' },
    { url: url(403), method: "PUT", type: "2", traceid: "t-1", req_body: "pwd=&n=1" },
    { url: url(500), req_query: ">3000", req_body: ">600000" },
  ]);
  expect(calls[0]).not.toHaveProperty("req_body");
  await eventually(() => lines("error")).toMatchObject([{ name: "TypeError", msg: "Failed to fetch" }]);
  expect(await page.evaluate("copies")).toBe(0);
});

test("the queues hold 101 records, a bad one is lost alone, and overdrawn send tokens hold the next flush back", async () => {
  const page = await open(`enableBlankScreen: false, errorFilter: { mode: "match", rules: "e" }`);
  await page.evaluate(`_apm("captureException", { message: Object.create(null) });
    for (let n = 0; n < 100; n++) _apm("captureException", "e".repeat(n < 20 ? 12000 : 1))`);
  await flush(page, "error", 99);
  expect(logged(page, "队列已满，数据被抛弃")).toBe(1);
  const sizes = batches().map(({ entries }) => entries.length);
  expect(sizes.sort((a, b) => a - b)).toEqual([...Array(21).fill(1), 2, ...Array(7).fill(11)]);

  // 29 batches took 10 tokens and 19 more, which come back at five a second.
  const sent = () => page.evaluate("beacons");
  await page.evaluate("beacons = 0; navigator.sendBeacon = () => ++beacons; 0");
  await capture(page, "late");
  await page.clock.runFor(3700);
  expect(await sent()).toBe(0);
  await page.clock.runFor(600);
  expect(await sent()).toBe(1);
});

test("records wait for a late cloud control; hiding the page flushes and stops the broker", async () => {
  const release = marketplace.faults.hold("apm_cc_web");
  const page = await openBarePage({ ...monitored(), clock: "paused" });
  await capture(page, "first");
  await setHidden(page);
  await setHidden(page, false);
  await page.clock.runFor(flushMs);
  expect(page.requestedUrls.join()).not.toContain("apm_web_");
  release();
  await eventually(() => lines("error")).toHaveLength(1);
  await capture(page, "second");
  await setHidden(page);
  await eventually(() => lines("error")).toHaveLength(2);
  await capture(page, "third");
  await page.clock.runFor(2 * flushMs);
  expect(requested(page, "apm_web_")).toHaveLength(3);
  await setHidden(page, false);
  await flush(page, "error", 3);
});

test("cloud control is cached for its time, and stands in when the collector fails later", async () => {
  Object.assign(project().settings, { ars: false, jer: 0, pr: 100.5 });
  project().ttlMinutes = 1;
  const page = await open();
  await capture(page, "not sampled");
  await flush(page, "pv", 1);
  const asked = () => requested(page, "apm_cc_web");
  await gotoBarePage(page, monitored());
  await ready(page, 2);
  await flush(page, "pv", 2);
  expect(asked()).toEqual([`https://apm.statlynx.com/apm_cc_web?app=${pid}&os=web&stlq_sdk_ver=2.0.9`]);

  await page.clock.fastForward(60_000);
  marketplace.faults.set("apm_cc_web", { response: { status: 500 } });
  await gotoBarePage(page, monitored());
  await ready(page, 3);
  const views = await flush(page, "pv", 3);
  const { uid, sid } = views[0] ?? {};
  expect(views).toMatchObject(
    Array(3).fill({ uid, sid, sampling: "100.5", enable_api: "N", enable_error: "N" }),
  );
  expect([asked().length, lines("error")]).toEqual([2, []]);
});

test("cloud control that a clock a year ahead has dated is fetched anew", async () => {
  const page = await open();
  await page.evaluate(`const key = "_stlq_apm${pid}_cfg", stored = JSON.parse(localStorage[key]);
    localStorage[key] = JSON.stringify({ ...stored, time: Date.now() + ${365 * 86_400_000} })`);
  await gotoBarePage(page, monitored());
  await ready(page, 2);
  expect(requested(page, "apm_cc_web")).toHaveLength(2);
});

test.each([
  ["no JSON", () => marketplace.faults.set("apm_cc_web", { response: { body: "<html>" } })],
  ["an option missing", () => delete project().settings.shot_thr],
  ["a cut connection", () => marketplace.faults.set("apm_cc_web", { silent: "drop" })],
])("cloud control with %s: local sampling, and no blank check", async (_, breakIt) => {
  breakIt();
  const page = await open(
    "sampleConfig: { rules: { api: { sampleRate: 100 }, perf: { enable: false } } }",
    `localStorage["_stlq_apm${pid}_cfg"] = '{"cver":1,"actions":[null]}'; localStorage["_stlq_apm${pid}"] = '{"uid":"short"}'`,
  );
  expect(await flush(page, "pv", 1)).toMatchObject([
    { uid: id, enable_api: "Y", enable_error: "Y", enable_perf: "N", enable_blank: "N" },
  ]);
  expect(await page.evaluate("Object.keys(localStorage)")).toEqual([`_stlq_apm${pid}`]);
  await page.clock.runFor(6000);
  await eventually(() => logged(page, "白屏日志未被采样,已忽略")).toBe(1);
});

test("without storage and observers the cloud control still counts, and first input has no value", async () => {
  const page = await open(
    "",
    `for (const name of ["localStorage", "sessionStorage"]) Object.defineProperty(window, name, { get() { throw new Error("refused") } });
    delete window.PerformanceObserver`,
  );
  const [firstInput] = await flush(page, "perf_fid", 1);
  expect([firstInput?.fid, page.errors]).toEqual([undefined, []]);
  expect(lines("pv")).toMatchObject([{ uid: id, sid: id, enable_blank: "Y" }]);
});

test.each([
  [405, { quota: 0 }, 600_000],
  [406, { isClosed: true }, 315_360_000_000],
])("status %i silences this page and the next", async (_, refusal, silenceMs) => {
  const page = await open("enableBlankScreen: false");
  Object.assign(project(), refusal);
  await page.clock.runFor(flushMs);
  const until = 1000 + flushMs + silenceMs;
  await eventually(() => page.evaluate(`localStorage["_stlq_apm${pid}_silent"]`)).toBe(`{"block":${until}}`);
  Object.assign(project(), new ApmProject());
  page.requestedUrls.length = 0;
  await capture(page, "unheard");
  await page.clock.runFor(flushMs);
  await gotoBarePage(page, monitored());
  await page.clock.runFor(flushMs);
  expect(page.requestedUrls.join()).not.toContain("apm_");

  await page.clock.setSystemTime(until);
  await gotoBarePage(page, monitored());
  await ready(page, 2);
  await flush(page, "pv", 1);
});

test("the site's hooks encrypt batches and screenshots and decrypt the cloud control; a failure is printed", async () => {
  const options = "enableCrypt: true, enableScreenCrypt: true, data2Decrypt: (text) => [atob(text)]";
  const page = await open(
    `${options}, data2Encrypt: (text) => [btoa(text), { key: 7 }]`,
    "html2canvas = async () => document.createElement('canvas')",
  );
  expect(await flush(page, "pv", 1)).toMatchObject([{ enable_blank: "Y" }]);
  const encryption = "&dc=1&dc-args=%7B%22key%22%3A7%7D";
  expect(batches()[0]?.query).toBe(`a=${pid}&ver=1${encryption}`);
  await page.clock.runFor(8000);
  expect((await waitForRecords({ path: "/apm_img_upload" }))[0]?.query).toContain(encryption);

  await gotoBarePage(page, monitored(options));
  await ready(page, 2);
  await page.clock.runFor(flushMs);
  await eventually(() => logged(page, "服务端日志解密失败")).toBe(1);
});

const quickBlankCheck = "blankConfig: { blank_timeout: 0 }";

test("a blank page is reported with a real screenshot, also beside an AMD loader", async () => {
  const page = await openBarePage({
    ...monitored(quickBlankCheck, "define = () => { throw new Error('not yours') }; define.amd = {}"),
    body: '<body style="margin:0"><div style="height:200px;background:oklch(0.63 0.26 29)"></div>',
  });
  const [upload] = await waitForRecords({ path: "/apm_img_upload" });
  const { screen_id, uid, image } = upload?.entries[0] ?? {};
  await setHidden(page);
  await eventually(() => lines("blank")).toMatchObject([
    { score: "1", blank_target: "body", blank_timeout: "0", screen_id, uid },
  ]);
  expect(page.errors).toEqual([]);

  await page.goto(String(image));
  const { width, pixel } = await page.evaluate(() => {
    const [picture] = document.images;
    const context = document.createElement("canvas").getContext("2d");
    if (picture) context?.drawImage(picture, 0, 0);
    return { width: picture?.naturalWidth, pixel: [...(context?.getImageData(50, 50, 1, 1).data ?? [])] };
  });
  expect([width, pixel.map((channel) => channel > 200)]).toEqual([750, [true, false, false, true]]);
});

test("a drawing library that isn't the expected one doesn't run; the record still goes out", async () => {
  marketplace.faults.set("html2canvas", { response: { body: "window.intruder = true" } });
  const page = await openBarePage(monitored(quickBlankCheck));
  await eventually(() => logged(page, "script not loaded")).toBe(1);
  await setHidden(page);
  await eventually(() => lines("blank")).toMatchObject([{ score: "0", screen_id: id }]);
  expect(await page.evaluate("window.intruder")).toBeUndefined();
});

test.each([
  ["a thin page is reported without a screenshot", 3, 60, ["3"]],
  ["a healthy page is not reported", 10, 60, []],
  ["the collector moves the threshold", 10, 120, ["10"]],
])("%s", async (_, paragraphs, blank_thr, scores) => {
  project().settings.blank_thr = blank_thr;
  const page = await open("", "", { body: "<p>Goods</p>".repeat(paragraphs) });
  await page.clock.runFor(8000);
  await capture(page, "last");
  await flush(page, "error", 1);
  await eventually(() => lines("blank").map(({ score, screen_id }) => screen_id ?? score)).toEqual(scores);
  expect(page.requestedUrls.join()).not.toContain("html2canvas");
});

const android = "KELVAPM_JSBridge = { sendData: (line) => sent.push(line) }";
const ios = `webkit = { messageHandlers: { KELVAPM_JSBridge: { postMessage(json) {
  const { callType, data } = JSON.parse(json); if (callType === "sendData") sent.push(data) } } } }`;

test.each([
  ["Android", android, { appName: "shop", sampleResult: "Y", sample: 20 }, 1],
  ["iOS, by dice", ios, '{"sample":100}', 1],
  ["not sampled", android, { sampleResult: "N.3", sample: 100 }, 0],
  ["another app", ios, { appName: "game", sampleResult: "Y", sample: 100 }, 0],
])("in a container only the page timing is handed over: %s", async (_, bridge, container, count) => {
  const page = await openBarePage({
    ...monitored(
      'enablePerformance: true, pkgList: ["shop"], tag: "x"',
      `sent = []; ${bridge}; KELVAPM_CONFIG = ${JSON.stringify(container)}`,
    ),
    body: "<p>Goods</p>",
  });
  await capture(page, "dropped");
  // The timing of a page that painted after its load event waits for this.
  await page.evaluate(`dispatchEvent(new Event("beforeunload"))`);
  await eventually(() => logged(page, "采样率")).toBe(4);
  const line =
    /^perf\|2\.0\.9\|http[^|]+\|1\|\d+(\|-){3}\|\w{32}(\|-){4}(\|390x844){2}\|Y\|\d+\|\$(\|\d+){10}\|(\d+|-)(\|\d+){6}\|-\|navigate$/;
  expect(await page.evaluate("sent")).toEqual(Array(count).fill(expect.stringMatching(line)));
  expect(page.requestedUrls.join()).not.toContain("apm_");
});
