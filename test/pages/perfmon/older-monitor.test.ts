import { runInNewContext } from "node:vm";
import { expect, test } from "vitest";
import { json } from "../../../devserver/server/api.ts";
import { decodeUpload, uploadPath } from "../../../devserver/services/monitoring/upload.ts";
import { landingPageMonitor } from "../../../src/perfmon/shell.ts";
import { parseQuery } from "../../../src/shared/urls/query.ts";
import {
  type BarePage,
  eventually,
  openMarketplace,
  type PageOptions,
  setHidden,
} from "../../support/index.ts";

const { marketplace, newPage, openBarePage } = openMarketplace();

/** A bare page that runs `start` in its body, before `load`. */
const open = (start: string, page: BarePage & PageOptions = {}) =>
  openBarePage({ scripts: ["obsly-reporter"], body: `<script>${start}</script>`, ...page });

const quiet = "plugins: [[obslyflowPlugin, { enable: false }]]";
const uploads = () => marketplace.records.find({ path: uploadPath });
const logs = () => uploads().flatMap(decodeUpload);

async function received(count: number) {
  await eventually(logs).toHaveLength(count);
  return logs().sort((a, b) => Number(a.category) - Number(b.category));
}

test("the standard plugins report errors, calls, timing, resources and the page view", async () => {
  const page = await open(
    `onerror = () => { pageHandled = true; return true; };
    reporter = new obslyReporter({ uid: () => "an n", plugins: [[() => { custom = true; }]] });
    reporter.report({ category: 100, bl1: "long", c1: ["x".repeat(200)], type: "own" }).installAll();`,
    { head: '<meta name="obsly-bid" content="shop"><meta name="obsly-rel" content="7">' },
  );
  await page.evaluate(`(async () => {
    for (const _ of [1, 2]) setTimeout(() => { throw new Error("broken"); });
    await fetch("/missing?pwd=1", { method: "post", body: "a" });
    await new Promise((onerror) => document.body.append(Object.assign(new Image(), { src: "/a.png", onerror })));
  })()`);
  await eventually(() => logs().length).toBe(3);
  expect(await page.evaluate("[pageHandled, window.custom]")).toEqual([true, undefined]);
  expect(page.errors).toEqual([]);
  await page.evaluate("dispatchEvent(new Event('beforeunload'))");
  expect(await received(6)).toMatchObject([
    { w_msg: "Uncaught Error: broken", w_cnt: 2, w_send_mode: "sendbeacon", sdk_ver: "0.7.7" },
    {
      w_res: "http://www.vendaro.com/missing",
      w_param: "pwd=",
      w_method: "POST",
      w_rc: 404,
      w_body: "",
      w_type: 16,
    },
    { type: "jsfsperf", enable: true, w_redirect: 0, w_fpt: expect.any(Number), w_navtype: "navigate" },
    { w_type: 1, w_xpath: "html > body > img" },
    { type: "flow", uid: "an n", w_bid: "shop", w_rel: "7", w_cid: null, browzo_param: "", w_spa: false },
    { type: "jssdkidx", w_bl1: "long", c1: "x".repeat(128) },
  ]);
  const query = parseQuery(uploads()[0]!.query);
  expect(query.browzo_param_str).toBe("prveosfrnw");
  expect(query["obsly-header"]).toMatch(/^app=shop&.*&ud=an%20n&ver=7&type=\w+&sver=0.7.7&/);
  expect(await page.evaluate("document.cookie")).toBe(`__obslyreporterwid_=${logs()[0]?.wid}`);
});

test("each reporter has its own timer; a bad record is dropped alone; a hidden page sends nothing", async () => {
  const page = await open(
    `[a, b] = ["a", "b"].map((bid) => obslyReporter({ bid, ${quiet} }).install());
    const circle = { category: 1 };
    circle.self = circle;
    a.report(circle).report({ category: 2, sampleRate: 0 });
    b.reportFlow();`,
    { clock: "paused" },
  );
  await page.clock.runFor(2999);
  await received(1);
  await page.clock.runFor(1);
  expect((await received(2))[0]).toMatchObject({ w_bid: "a", type: "api", sampleRate: 1 });
  await setHidden(page);
  await page.evaluate("a.reportFlow().setConfig({ checkHidden: false, delay: false }).report('boom') && 0");
  expect((await received(3))[0]).toMatchObject({ category: 1, msg: "boom" });
});

test.each([
  { name: "a remote rate of 0", category: 7, options: "" },
  { name: "beforeSend", options: "beforeSend: ({ category }) => category === 100" },
  { name: "onlyCustom in the group's browser", options: "onlyCustom: (browzo = { window: {} })" },
  {
    name: "the kernel of Chimeo",
    options: "spa: !(browzo = { window: {} })",
    userAgent: "OrvqApp(Chimeo/7) BRKQ/2.13.2.37",
  },
])("$name drops a record", async ({ category = 5, options, userAgent }) => {
  const page = await open(`reporter = obslyReporter({ bid: "a", ${quiet}, ${options} }).install()`, {
    userAgent,
  });
  await page.waitForFunction("localStorage['obslyreporter:dynamicConf']");
  await page.evaluate(`reporter.report({ category: ${category} }).report({ category: 100 }) && 0`);
  expect(await received(1)).toMatchObject([{ category: 100 }]);
});

test.each([
  { before: "navigator.sendBeacon = undefined", method: "GET", mode: "imgsrc" },
  { before: "", method: "POST", mode: "sendbeacon" },
])("without beacon bodies a record travels in the URL ($mode)", async ({ before, method, mode }) => {
  await open(`obslyReporter({ bid: "a", cluster: "intl", supportBeaconBody: false }).install()`, { before });
  expect(await received(1)).toMatchObject([{ type: "flow", w_send_mode: mode }]);
  expect(uploads()[0]).toMatchObject({ method, body: "", host: "monitor-intl.orvqlog.com" });
});

test("a filter judges calls; only failed ones carry body and response, without secrets", async () => {
  marketplace.addRoute({ host: "*", path: "/api", handle: ({ query }) => json({ token: "t", ...query }) });
  const page =
    await open(`obslyReporter({ delay: false, plugins: [[obslyflowPlugin, { enable: false }], [obslyinterfacePlugin, {
    withBody: true, withResp: true,
    errorFilter({ response }) {
      const { code } = JSON.parse(response);
      return code && { bizCode: code.length > 9 ? 4002 : +code, msg: "x", c1: 1, bl5: 2, other: 3 };
    },
  }]] }).install()`);
  await page.evaluate(`(async () => {
    for (const path of ["/api", "/api?code=200", "/api?code=4001", "/api?code=" + "9".repeat(2048), "/no-json"]) {
      await fetch(path, { method: "POST", body: "password=p&a=1" });
    }
  })()`);
  const [failure, ...calls] = await received(4);
  expect(failure).toMatchObject({ w_bid: "obslyreporter", w_cid: "jssdk", w_line: "" });
  expect(calls.sort((a, b) => Number(a.w_rc) - Number(b.w_rc))).toMatchObject([
    { w_rc: 200, w_body: "", w_resp: "", msg: "x", c1: "1", w_bl5: 2 },
    { w_rc: 4001, w_body: '"password=&a=1"', w_resp: '{"token":"","code":"4001"}' },
    { w_rc: 4002, w_resp: "[response content too large]" },
  ]);
});

test("a single-page application has a page view and a session for each navigation", async () => {
  const page = await open(`obslyReporter({ spa: true }).install()`, { url: "http://www.vendaro.com/bare#y" });
  const details = await page.evaluate(`{
    const details = [];
    addEventListener("historystatechange", ({ detail }) => details.push(detail));
    for (const url of [location.href, "http://www.vendaro.com/bare#/x", "/next?a=1"]) history.pushState(0, "", url);
    [details, String(history.replaceState)];
  }`);
  expect(details).toEqual([["x", "/next"], "replaceState() { [native code] }"]);
  expect(new Set((await received(3)).map(({ w_frmid }) => w_frmid)).size).toBe(3);
});

test("diagnose opens the upload in a window", async () => {
  const page = await open(
    `reporter = obslyReporter({ bid: "a", debug: true, ${quiet} }).diagnose().install()`,
  );
  expect(page.logs).toContain("obsly-reporter obslyReporter尚未初始化，请确保已调用 install 方法");
  await Promise.all([page.waitForEvent("popup"), page.evaluate("reporter.diagnose() && 0")]);
  expect(await received(1)).toMatchObject([{ _diagnose: true, w_bid: "a" }]);
});

test("in the native engine records are posted through its stream module; on a server nothing is sent", async () => {
  const { scripts } = await marketplace.content.manifest();
  const [code] = await marketplace.content.files([scripts.find(({ id }) => id === "obsly-reporter")!.file]);
  const start = `${code}; obslyReporter({ bid: "a" }).installAll().reportApiError({ url: "api", body: "b", c1: 1 }).env`;
  expect(runInNewContext(start, { process })).toBe("nodejs");

  const requests: { url: string; method: string; headers: Record<string, string>; body: string }[] = [];
  const config = {
    bundleUrl: "http://a.b/c/home.js?x=1",
    browzo: { browzoParams: '{"nw":"4g","pr":"browzo"}' },
  };
  const engine = {
    nativeLog() {},
    NatyxEnvironment: { osName: "android", appName: "app", deviceModel: "P8" },
    __natyx_options__: { natyx: { config } },
    __natyx_require__: () => ({ fetch: requests.push.bind(requests) }),
  };
  expect(runInNewContext(start, engine)).toBe("natyx");
  const page = await openBarePage({ url: "http://monitor.orvqlog.com/bare" });
  await page.evaluate(({ url, ...request }) => fetch(url, request).then(() => {}), requests[0]!);
  expect(await received(1)).toMatchObject([
    {
      w_url: "home",
      natyx_bdl_type: "Vue",
      fr: "android",
      brand: "P8",
      browser: "browzo",
      net: "4g",
      w_body: '"b"',
      c1: "1",
    },
  ]);
  expect(uploads()[0]?.query).toBe("browzo_param_str=prveosfrnw");
});

const openLanding = (options: object, page: PageOptions = {}) =>
  openBarePage({
    head: (tools) => `<script>Math.random = () => 0.04</script>${landingPageMonitor(tools, options)}`,
    body: "\n\n\n<script>fail = (message) => setTimeout(() => { throw new Error(message); });</script>",
    ...page,
  });

test.each([
  [{ bid: "shop-home" }, "adlume_blokkar2_shop_home", 0.1],
  [{ biz: "shop-home", env: "pre", rate: 0.02 }, "adlume_blokkar2_pre_shop_home", 1],
  [{ env: undefined }, "adlume_blokkar2", 1],
])("a landing page with %o", async (options, w_bid, sampleRate) => {
  const page = await openLanding(options);
  expect(await received(1)).toMatchObject([{ type: "jsfsperf", w_bid, sampleRate }]);
  expect(await page.evaluate("getBlokkar2OBSLY({ bid: 'other' }).bid")).toBe(w_bid);
});

test("a landing page's own errors are reported, those of the app around it are not", async () => {
  const page = await openLanding({ bid: "a", ignores: ["harmless"] });
  await received(1);
  await page.evaluate(`{
    fail("Breezel is gone"); fail("harmless"); fail("ours");
    setTimeout(() => Promise.reject(new Error("refused")));
    setTimeout(() => dispatchEvent(new ErrorEvent("error", { error: 1, filename: location.href, lineno: 2 })));
  }`);
  await received(3);
  await page.evaluate("dispatchEvent(new Event('beforeunload'))");
  const w_bid = "adlume_blokkar2_bad_error";
  expect(await received(4)).toMatchObject([
    { w_msg: "Uncaught Error: ours", sampleRate: 0.1 },
    { type: "jsfsperf" },
    { category: 100, w_bid, msg: "bad-error:{}" },
    { category: 101, w_bid, msg: expect.stringContaining('"lineno":2') },
  ]);
});

test("the affiliate landing page reports its timing, errors and calls, without the token in its URL", async () => {
  const page = await newPage({ device: "desktop" });
  await page.addInitScript("Math.random = ((random) => () => random() / 20)(Math.random)");
  await page.goto("https://landing.vendaro.com/dealora/selection?token=hunter2#a=1&pwd=hunter2");
  await received(1);
  await page.evaluate(`(async () => {
    dispatchEvent(new ErrorEvent("error", { message: "ours", error: new Error("ours") }));
    await fetch("/missing");
    dispatchEvent(new Event("beforeunload"));
  })()`);
  const common = { w_bid: "adlume_blokkar2_dealora_selection", w_query: "?token=", w_ref: "a=1&pwd=" };
  expect(await received(3)).toMatchObject([
    { ...common, w_msg: "ours" },
    { ...common, w_res: "https://landing.vendaro.com/missing", w_rc: 404 },
    { ...common, type: "jsfsperf" },
  ]);
});

test("a landing page works without the script, and is silent in the payment app's mini-programs", async () => {
  const silent = await openLanding({ bid: "a" }, { userAgent: "Coinvera MiniProgram" });
  await silent.evaluate("getBlokkar2OBSLY().reportFlow() && 0");
  expect(silent.requestedUrls.join()).not.toContain("monitor");
  marketplace.faults.set("blokkar2", { response: { status: 500 } });
  const page = await openLanding({ bid: "a" });
  await page.evaluate("getBlokkar2OBSLY().reportError(new Error())");
  expect(page.errors).toEqual([]);
});
