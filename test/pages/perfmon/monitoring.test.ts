/*
 * Runs the whole monitor in browser pages and checks which records leave it, when, and in what
 * form. `monitored` describes a page that starts the monitor as a shell does, and `open` waits
 * until its API is there. Records are then read in one of two ways: `received` decodes what
 * reached the marketplace's store, while `takeBeacons` empties the `sent` array that `stubBeacons`
 * fills in place of the network. The first adds up over a test, the second gives only what came
 * since the last call. Tests about waiting pause the page's clock and move it by hand, so their
 * limits are exact to the millisecond.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { decodeUpload, uploadPath } from "../../../devserver/services/monitoring/upload.ts";
import { startMonitor } from "../../../src/perfmon/shell.ts";
import { parseQuery } from "../../../src/shared/urls/query.ts";
import { type BarePage, eventually, openMarketplace, type PageOptions } from "../../support/index.ts";

const { marketplace, openPage, openBarePage, gotoBarePage } = openMarketplace();
const collector = "monitor.orvqlog.com";

interface MonitoredPage extends BarePage, PageOptions {
  /** The monitor's. */
  options?: object;
  /**
   * HTML placed after the script that starts the monitor, so a script in it can still change
   * `__vigilo_conf`.
   */
  body?: string;
}

/** A bare page that starts the monitor as a shell does. */
const monitored = ({ options, body = "", ...rest }: MonitoredPage): BarePage & PageOptions => ({
  url: "http://www.vendaro.com/bare?a=商#part",
  head: "<title>Bare</title>",
  // A test's options come last and can override the three ids. The address has a non-ASCII query
  // and a fragment on purpose: the first test checks how each is recorded.
  body: (tools) =>
    `<script>${startMonitor(tools, { bid: "shop", rel: "7", uid: "an n", ...options })}</script>${body}`,
  ...rest,
});

async function open(options: MonitoredPage) {
  // The monitor is not there as soon as the page has opened, and calls to `__obsly` made before
  // this wait ends could fail.
  const page = await openBarePage(monitored(options));
  await page.waitForFunction("window.__obsly");
  return page;
}

/** What the collector has, once there are as many records as expected. */
async function received(count: number) {
  const logs = () => marketplace.records.find({ path: uploadPath }).flatMap(decodeUpload);
  // The number must match exactly and covers all records stored so far, however many uploads
  // brought them.
  await eventually(logs).toHaveLength(count);
  return logs();
}

/** Collects beacons in the page instead of sending them. */
const stubBeacons = "sent = []; navigator.sendBeacon = (...beacon) => sent.push(beacon);";
/**
 * `splice(0)` returns the beacons and empties the array in one step. The outer array of the result
 * has one entry per beacon and the inner ones its records, so the tests can tell what shared a
 * request. The stub returns the new length of `sent`, which is never zero and so passes for an
 * accepted beacon. The base address only serves to parse relative URLs.
 */
const takeBeacons = async (page: Page) =>
  (await page.evaluate<[string, string?][]>("sent.splice(0)")).map(([url, body]) =>
    decodeUpload({ query: new URL(url, "http://x").search.slice(1), body: body ?? "" }),
  );

/**
 * Truthy once both plugin scripts have defined their classes. Errors provoked earlier might find
 * nobody listening.
 */
const pluginsLoaded = "window.vigiloJserrorPlugin && window.vigiloResourcePlugin";

test("errors, failed images and earlier records arrive although the visitor leaves at once", async () => {
  // The queue is filled before the monitor exists, as pairs of a method name and its arguments.
  // The unknown name in the middle must not keep the entry after it from being reported.
  const page = await open({
    options: { plugins: ["jserror", "resource"] },
    before: `
      __vigiloLogQueue = [["report", { category: 1, w_msg: "first" }], ["nothing"],
        ["reportApi", { url: "api.x", method: "GET", queryString: { a: 1, b: "商" }, body: { c: 1 }, status: "200", c2: "X" }]];`,
  });
  await page.waitForFunction(pluginsLoaded);
  // Each error is thrown in a timer of its own, so that it reaches the window as uncaught and
  // neither ends the script nor rejects `evaluate`. Cutting the last code unit off the emoji
  // leaves half a surrogate pair, which plain URL encoding would refuse. The block's value is the
  // final promise, so the step ends only when the image has failed.
  await page.evaluate(`{
    setTimeout(() => { throw new TypeError("broken 😀".slice(0, -1)); });
    setTimeout(() => { throw "only a string"; });
    setTimeout(() => { throw null; });
    setTimeout(() => Promise.reject(new Error("refused")));
    setTimeout(() => Promise.reject());
    const image = document.body.appendChild(new Image());
    image.src = "/missing.png";
    new Promise((resolve) => { image.onerror = resolve; });
  }`);
  // This error arises during the departure itself, and the navigation follows at once, well before
  // the usual wait of three seconds is over.
  await page.evaluate(
    `addEventListener("beforeunload", () => __obsly.reportJSError(new Error("last words")))`,
  );
  await page.goto("about:blank");
  // Seven errors, one failed image, one API call and the page view make ten.
  const logs = await received(10);
  const errors = logs.filter(({ type }) => type === "jserr");
  expect(errors.map(({ w_msg }) => w_msg).sort()).toEqual([
    "Error: last words",
    "Uncaught TypeError: broken \uD83D",
    "Uncaught null",
    "Uncaught only a string",
    "first",
    "refused",
    "unhandledrejection",
  ]);
  expect(logs.find(({ type }) => type === "resloadfail")).toMatchObject({
    msg: "http://www.vendaro.com/missing.png 加载失败",
    w_xpath: "html > body > img",
  });
  // The query object is joined to `a=1&b=商` and the body becomes JSON. The status stays the string
  // that was given, and a missing duration counts as 0.
  expect(logs.find(({ type }) => type === "api")).toMatchObject({
    w_res: "api.x",
    w_param: "a=1&b=商",
    w_body: '{"c":1}',
    w_rc: "200",
    w_rt: 0,
    c2: "X",
  });
  // The address is split up: `w_url` has neither query nor fragment, `w_query` keeps its question
  // mark and is percent-encoded, and `w_ref` lacks the `#`.
  const view = logs.find(({ type }) => type === "flow")!;
  expect(view).toMatchObject({
    uid: "an n",
    w_bid: "shop",
    w_rel: "7",
    w_url: "http://www.vendaro.com/bare",
    w_query: "?a=%E5%95%86",
    w_ref: "part",
    w_title: "Bare",
    sdk_ver: "2.3.17",
    w_send_mode: "beacon",
  });
  // Fields that begin with an underscore steer the monitor and must not be uploaded.
  expect(Object.keys(view).filter((name) => name.startsWith("_"))).toEqual([]);
  const { query } = marketplace.records.all[0]!;
  expect(query).toMatch(/&browzo_param_str=prveosfrnwutmisv$/);
  // `ud` is still percent-encoded after the query has been parsed, so the header's own separators
  // can't be confused with characters of the user id.
  expect(parseQuery(query)["obsly-header"]).toMatch(
    /^app=shop&cp=none&de=4&seq=\d{13}&tm=\d{10}&ud=an%20n&ver=7&type=\w+&sver=2.3.17&sign=[\da-f]{32}$/,
  );
});

test("errors and calls wait three seconds; equal errors count as one, and a page view flushes them all", async () => {
  const page = await open({ clock: "paused", before: stubBeacons });
  await page.clock.runFor(1);
  expect(await takeBeacons(page)).toMatchObject([[{ type: "flow" }]]);

  // The wait runs from the first record and isn't extended by later ones: "again" comes at 0 and
  // 1000 ms, nothing has left at 2999, and everything leaves at 3000. Errors and the failed image
  // travel in separate beacons.
  const fail = (message: string) => page.evaluate(`__obsly.report({ category: 1, w_msg: "${message}" })`);
  await fail("again");
  await page.clock.runFor(1000);
  await fail("again");
  await fail("another");
  await page.evaluate(`__obsly.report({ category: 4, w_res: "x.png" })`);
  await page.clock.runFor(1999);
  expect(await takeBeacons(page)).toEqual([]);
  await page.clock.runFor(1);
  expect(await takeBeacons(page)).toMatchObject([
    [
      { w_msg: "again", w_cnt: 2 },
      { w_msg: "another", w_cnt: 1 },
    ],
    [{ type: "resloadfail" }],
  ]);

  // The count has started again at 1 after the upload. A page view doesn't wait and takes the
  // pending error along, ahead of itself.
  await fail("again");
  await page.evaluate("__obsly.reportFlow()");
  expect(await takeBeacons(page)).toMatchObject([[{ w_msg: "again", w_cnt: 1 }], [{ type: "flow" }]]);
});

test("different errors that keep coming share an upload every three seconds", async () => {
  const page = await open({ clock: "paused", before: stubBeacons, options: { immediatePV: false } });
  await page.clock.runFor(1);
  // Every message differs, so none are merged. If each new error restarted the wait, nothing would
  // ever leave; instead the first upload is due about three seconds after the first error, and
  // three fit into 9.5 seconds.
  await page.evaluate(`{
    let count = 0;
    setInterval(() => __obsly.report({ category: 1, w_msg: "no. " + count++ }), 100);
  }`);
  await page.clock.runFor(9500);
  const uploads = await takeBeacons(page);
  expect(uploads.length).toBe(3);
  expect(uploads.flat().length).toBeGreaterThan(85);
});

test("ten thousand equal errors in a second are one record, as many different ones a hundred", async () => {
  // `setTimeout` is wrapped to count its calls while still passing them on. A timer for each error
  // would slow the page down, which is what the limit of ten below rules out.
  const page = await open({
    options: { plugins: ["jserror"] },
    before: `${stubBeacons} timers = 0; wait = setTimeout; setTimeout = (...all) => { timers++; return wait(...all) };`,
  });
  // Waits for the plugin and then for the first beacon, which is removed in the same expression so
  // that it doesn't mix with the errors.
  await page.waitForFunction("window.vigiloJserrorPlugin && sent.splice(0).length");
  await page.evaluate(`for (let i = 0; i < 10000; i++) {
    dispatchEvent(new ErrorEvent("error", { message: "again", error: new Error("again") }));
  }`);
  expect(await page.evaluate("timers")).toBeLessThan(10);
  await page.evaluate(`dispatchEvent(new Event("pagehide"))`);
  expect(await takeBeacons(page)).toMatchObject([[{ w_msg: "again", w_cnt: 10_000 }]]);
  // `pagehide` is dispatched in the same script as the loop, so no timer can upload anything in
  // between. Of the ten thousand different messages, only a hundred are kept.
  await page.evaluate(`for (let i = 0; i < 10000; i++) __obsly.report({ category: 1, w_msg: "no. " + i });
    dispatchEvent(new Event("pagehide"))`);
  expect((await takeBeacons(page)).flat()).toHaveLength(100);
});

test("a new session begins with the first record after the old one has expired", async () => {
  const page = await open({ clock: "paused", before: stubBeacons, options: { immediatePV: false } });
  const eightHoursMs = 8 * 60 * 60_000;
  const sessions: unknown[] = [];
  // A session's age counts from its start, not from its last use. The record at eight hours minus
  // one millisecond still belongs to the first session and doesn't prolong it; one millisecond
  // later the second begins, and it lasts just as long.
  for (const waitMs of [0, eightHoursMs - 1, 1, eightHoursMs - 1]) {
    await page.clock.fastForward(waitMs);
    await page.evaluate("__obsly.reportFlow()");
    sessions.push((await takeBeacons(page)).flat()[0]?.w_frmid);
  }
  const [first, , second] = sessions;
  expect(sessions).toEqual([first, first, second, second]);
  expect(second).not.toBe(first);
  expect(await page.evaluate(`sessionStorage["obslyreporter:frmid"]`)).toBe(second);
});

test("options that are named like the monitor's own members don't silence it", async () => {
  const stray = { sampling: 1, queue: [], accept: 0, report: true, send: "all", print: null };
  const page = await open({ before: stubBeacons, options: { ...stray, immediatePV: false } });
  // The names are passed twice, at the start and here. `rel` comes in the same object as they do
  // and must still take effect, and the chained call needs `setConfig` and `reportFlow` to have
  // stayed intact.
  await page.evaluate(`__vigilo.setConfig(${JSON.stringify({ ...stray, rel: "8" })}).reportFlow()`);
  expect(await takeBeacons(page)).toMatchObject([[{ type: "flow", w_rel: "8" }]]);
});

test("an invalid plugin entry costs no other plugin", async () => {
  // The valid entry comes last, so a failure on any of the three before it would show. Without the
  // delay the error is sent at once and no clock is needed.
  const page = await open({
    before: stubBeacons,
    options: { plugins: [null, 7, {}, "jserror"], immediatePV: false, delay: false },
  });
  await page.waitForFunction("window.vigiloJserrorPlugin");
  await page.evaluate(`dispatchEvent(new ErrorEvent("error", { message: "seen" }))`);
  expect(await takeBeacons(page)).toMatchObject([[{ w_msg: "seen" }]]);
});

const samplingConfig = (config: unknown) => ({ type: "json", body: JSON.stringify({ code: 0, config }) });
/**
 * Five records of categories 1, 2, 1000, 1001 and 5. The page view comes last because it flushes
 * the ones that wait.
 */
const reportAll = `
  __obsly.report({ category: 1, w_msg: "x" }).report({ category: 2 }).report({ category: 1000 }).report({ category: 1001 });
  __obsly.reportFlow()`;

test("the collector's sampling counts, on the next page too, until it is half an hour old", async () => {
  // The monitor is version 2.3.17, so the first rule doesn't apply and the second does; the third
  // would let everything through but no longer counts. Under the second, the common rate drops
  // category 2, the type's rate drops category 1, and the category's own rate drops 1000 although
  // its type has 100%. That leaves 1001 and the page view, 5.
  marketplace.faults.set("/api/v1/jconfig", {
    response: samplingConfig([
      { sdkver: ["2.3.18", null], common: { sampleRate: 0 } },
      {
        sdkver: ["2.3.0", "2.3.17.5"],
        common: { sampleRate: "0%" },
        config: [
          { type: "flow", sampleRate: 1 },
          { type: "jserr", sampleRate: 0 },
          { type: "jssdkidx", sampleRate: "100%", category_rate: { 1000: "none" } },
        ],
      },
      { common: { sampleRate: 1 } },
    ]),
  });
  // The configuration is stored under this key once it has arrived, so its presence tells that the
  // sampling is in force.
  const ready = "localStorage['vigiloreporter:dynamicConf:shop']";
  const page = await open({ clock: "running", before: stubBeacons });
  await page.waitForFunction(ready);
  await page.evaluate(`sent.length = 0; ${reportAll}`);
  expect((await takeBeacons(page)).flat().map(({ category }) => category)).toEqual([1001, 5]);

  // From now on the collector sends no rules, which would let everything through. The next page
  // must not show that yet, because the stored configuration is still young enough.
  marketplace.faults.set("/api/v1/jconfig", { response: samplingConfig([]) });
  await page.goto("about:blank");
  await gotoBarePage(page, monitored({ before: stubBeacons }));
  await page.waitForFunction("window.__obsly");
  await page.evaluate(`sent.length = 0; ${reportAll}`);
  expect((await takeBeacons(page)).flat().map(({ category }) => category)).toEqual([1001, 5]);

  await page.clock.fastForward(1_800_000);
  // The listener is set up before the record that leads to the new request, or a quick response
  // could be missed.
  const response = page.waitForResponse(/jconfig/);
  await page.evaluate("__obsly.reportFlow()");
  await response;
  await page.waitForFunction(ready);
  await page.evaluate(`sent.length = 0; ${reportAll}`);
  expect((await takeBeacons(page)).flat().map(({ category }) => category)).toEqual([1, 2, 1000, 1001, 5]);
});

test.each([
  ["a configuration that is no JSON", { response: { body: "<html>nonsense" } }],
  ["a configuration of another form", { response: samplingConfig([null, { common: 0, config: 7 }]) }],
  [
    "a configuration that was refused",
    { response: { body: '{"code":1,"config":[{"common":{"sampleRate":0}}]}' } },
  ],
  ["a collector that fails", { response: { status: 500 } }],
  ["a collector that hangs", { silent: "hang" }],
  ["a collector that cuts the connection", { silent: "drop" }],
] as const)("%s stops no record and harms no page", async (_, fault) => {
  marketplace.faults.set(collector, fault);
  const page = await open({ options: { plugins: ["jserror"] }, before: stubBeacons });
  await page.evaluate(reportAll);
  // "At least", because the page view sent at the start may be among the beacons. In the refused
  // configuration the rate is 0, so obeying it would leave none.
  expect((await takeBeacons(page)).flat().length).toBeGreaterThanOrEqual(5);
  // A useless answer must not be stored, or it would go on to affect the following pages.
  expect(await page.evaluate("localStorage.length")).toBe(0);
  expect(page.errors).toEqual([]);
});

test.each([
  ["an iPhone", { userAgent: "iPhone OS 16" }, "", "beacon"],
  ["a browser without beacons", {}, "navigator.sendBeacon = undefined;", "img"],
  ["a page that asks for it", {}, "", "beacon"],
])("on %s each record is a request of its own", async (name, context, before, mode) => {
  // Only the third case sets the option; the first two get there by their user agent or by the
  // lack of `sendBeacon`. The ampersand and the Chinese character below show that messages survive
  // being put into a request.
  const options = name.startsWith("a page") ? { supportBeaconBody: false } : {};
  const page = await open({ ...context, before, options: { ...options, immediatePV: false, delay: false } });
  await page.evaluate(`__obsly.report({ category: 1, w_msg: "1&2" }).report({ category: 1, w_msg: "商" })`);
  const logs = await received(2);
  expect(logs.map(({ w_msg, w_send_mode }) => `${w_msg} ${w_send_mode}`).sort()).toEqual([
    `1&2 ${mode}`,
    `商 ${mode}`,
  ]);
});

test("what is too large for a beacon is posted, and costs the others nothing", async () => {
  const page = await open({ options: { immediatePV: false } });
  // Browsers limit the data of pending beacons to 64 KiB. A text of 70,000 characters exceeds that
  // alone; those of 50,000 fit singly but not together.
  await page.evaluate(`{
    const large = "x".repeat(70000);
    __obsly.report({ category: 2, w_resp: "small" }).report({ category: 2, w_resp: large }).report({ category: 2 });
    __obsly.report({ category: 100001, bl1: large, bl16: 1, c1: large, c2: { a: 1 }, _forcePost: true });
    // Each fits, but not beside the others.
    for (let i = 0; i < 3; i++) __obsly.report({ category: 100000, bl1: large.slice(20000), _forcePost: true });
  }`);
  // Three of category 2, one of 100001 and three of 100000.
  const logs = await received(7);
  const dump = logs.find(({ category }) => category === 100001);
  // `bl1` gets its prefix and keeps its full length, `bl16` keeps its name, `c1` is cut to 128
  // characters and an object becomes JSON.
  expect(dump).toMatchObject({ w_bl1: "x".repeat(70000), bl16: 1, c1: "x".repeat(128), c2: '{"a":1}' });
  expect(dump!.w_send_mode).toBe("fetch");
});

test("a record that can't be serialized is dropped alone, and each failure is reported once", async () => {
  const page = await open({
    before: stubBeacons,
    options: { immediatePV: false, rel: "of the page" },
  });
  // The circular record fails twice and the circular body once more, yet a single report of that
  // comes out, between "one" and "two". A `beforeSend` that throws holds its record back without
  // disturbing the page, one that returns false drops it, and after its removal records pass
  // again.
  await page.evaluate(`{
    const circular = { category: 1001 }; circular.self = circular;
    __obsly.setConfig({ delay: false });
    __obsly.report({ category: 1001, c1: "one" }).report(circular).report(circular).report({ category: 1001, c1: "two" })
      .reportApi({ url: "x", body: circular });
    __obsly.beforeSend = () => { throw new Error("always") };
    for (let i = 0; i < 100; i++) __obsly.reportFlow();
    __obsly.beforeSend = () => { throw new Error(Math.random()) };
    __obsly.reportFlow();
    delete __obsly.beforeSend;
    __obsly.beforeSend = ({ c1 }) => c1 !== "no";
    __obsly.report({ category: 1001, c1: "no" }).report({ category: 1001, c1: "three" });
  }`);
  const logs = (await takeBeacons(page)).flat();
  // The monitor's own failure report has no `c1` and is recognized by its separate `w_bid`.
  expect(logs.map(({ c1, w_bid }) => c1 ?? w_bid)).toEqual(["one", "vigilo-next", "two", "three"]);
  expect(page.errors).toEqual([]);
});

test("a page that replaced what browsers offer is watched as far as it can be", async () => {
  const page = await open({
    options: { debug: true, plugins: ["jserror", { id: "" }, "unknown"] },
    before: "console = fetch = Image = XMLHttpRequest = null; Storage.prototype.setItem = () => { throw 1 };",
  });
  await page.waitForFunction("window.vigiloJserrorPlugin");
  await page.evaluate("__obsly.reportFlow()");
  // The page view at the start and the one just reported. They come through real beacons, which
  // are among the few things this page has left untouched.
  await received(2);
  expect(page.errors).toEqual([]);
});

test("in the group's browser the monitor leaves to it what it does itself", async () => {
  // The entry brings its own class, so no script has to be loaded. The constructor keeps the
  // options object it is given, which shows what the monitor made of it.
  const plugin = (id: string) =>
    `{ id: "${id}", enableTrace: true, plugin: class { constructor(o) { o.init = 1; all.push(o) } init() {} } }`;
  const page = await open({
    userAgent: "BRKQ/2.13.3.1",
    head: '<meta name="obsly-bid" content="shop">',
    before: `
      ${stubBeacons} all = []; calls = [];
      nativeObslyReport = { enablePerformanceReport: 1 };
      browzoapi = { invoke(name, message, success) { calls.push([name, message]); success("pr=1"); } };
      browzo = { window: { performance: { pt: 3 } } };`,
    body: `<script>__vigilo_conf.plugins = [${["jserror", "interface", "own"].map(plugin)}]</script>`,
  });
  await page.waitForFunction("calls.length");
  // The error plugin is never constructed, since the browser does its work. The interface plugin
  // stays for tracing only, and the page's own plugin is left unchanged.
  expect(await page.evaluate("all.map(({ id, onlyForTrace }) => [id, onlyForTrace])")).toEqual([
    ["interface", true],
    ["own", undefined],
  ]);
  // The record is handed to the browser together with the parameters it supplied, and the empty
  // list below shows that it isn't sent a second time as a beacon.
  await page.evaluate("__obsly.reportFlow()");
  expect(await page.evaluate("calls")).toMatchObject([
    ["biz.browzoparams", { params: "prveosfrnwutmisv" }],
    ["webMonitor.reportObslyLog", { type: "flow", immediate: 1, args: { browzo_param: "pr=1" } }],
  ]);
  expect(await takeBeacons(page)).toEqual([]);
});

test("a prerendered page has its page view when it is shown, once", async () => {
  const page = await open({
    before: `${stubBeacons} shown = 0; trevik = { env: { isPrerender: true } };
      addEventListener("obslypageforeground", () => shown++);`,
  });
  await page.evaluate("new Promise((resolve) => setTimeout(resolve, 10))");
  expect(await takeBeacons(page)).toEqual([]);
  // Either event can mean that the page is now shown. Both are dispatched, and still there must be
  // one page view and one foreground event.
  await page.evaluate(
    `for (const type of ["prerendercommit", "touchstart"]) document.dispatchEvent(new Event(type))`,
  );
  expect(await takeBeacons(page)).toMatchObject([[{ type: "flow" }]]);
  expect(await page.evaluate("shown")).toBe(1);
});

test("until it is ready a reporter holds its records, which then get its latest ids", async () => {
  const page = await open({ before: stubBeacons, options: { immediatePV: false } });
  // The instance isn't ready, so nothing leaves yet. Its ids are set after the records were made:
  // the first and the third, whose `uid` is null, get "known", while the second keeps the ids it
  // brought along.
  await page.evaluate(`{
    other = vigiloNext.getVigiloInstance({ bid: "b", immediatePV: false });
    other.report({ category: 1001 }).report({ category: 1001, bid: "own", uid: "own" }).report({ category: 1001, uid: null });
    other.setConfig({ uid: "known", rel: "8", plugins: ["none"] });
  }`);
  expect(await takeBeacons(page)).toEqual([]);
  // Sending doesn't happen within `setReady` itself, so one turn of the timers has to pass. All
  // three records then share a beacon.
  await page.evaluate("other.setReady(); new Promise((resolve) => setTimeout(resolve))");
  expect(await takeBeacons(page)).toMatchObject([
    [{ uid: "known", w_rel: "8", w_bid: "b" }, { uid: "own", w_rel: "8", w_bid: "own" }, { uid: "known" }],
  ]);
  expect(await page.evaluate("vigiloNext.getVigiloSingleton() === __vigilo && other !== __vigilo")).toBe(
    true,
  );
});

/** Both plugins, with reporters that only collect what they are given. */
const pluginsAlone = {
  scripts: ["vigilo-jserror", "vigilo-resource"],
  body: `<div id="app" class="main page"></div><script>
    logs = []; byDefault = [];
    const reporter = { report: (log) => logs.push(log) };
    new vigiloResourcePlugin({ id: "resource" }).init(reporter);
    new vigiloJserrorPlugin({ id: "jserror", sampleRate: 0.5, ignoreScriptError: false }).init(reporter);
    new vigiloJserrorPlugin({ id: "jserror" }).init({ report: ({ w_msg }) => byDefault.push(w_msg) });
  </script>`,
};

test("failed resources are reported with their type and path", async () => {
  const page = await openBarePage(pluginsAlone);
  const missing = "http://www.vendaro.com/x";
  const place = "html > body > div#app.main.page >";
  // A path has at most five steps: the last case starts at `b`, without the paragraph and
  // everything above it. `rel` is compared regardless of case, so `StyleSheet` gives type 2, but a
  // preload doesn't. The SVG image keeps its address as written, whereas the others are resolved.
  // Only the video has an error code, 4, by which browsers mean an unsupported source.
  for (const [html, w_res, w_type, w_xpath, w_err] of [
    ["<img src>", "empty src", 1, `${place} img`],
    ["<link rel=StyleSheet href=x>", missing, 2, `${place} link`],
    ["<link rel=preload as=image href=x>", missing, -1, `${place} link`],
    ["<video src=x>", missing, 11, `${place} video`, 4],
    ["<svg><image href=x>", "x", -1, `${place} svg > image`],
    ["<p><b><i><u><s><img src=x>", missing, 1, "b > i > u > s > img"],
  ]) {
    await page.evaluate(`logs.length = 0; app.innerHTML = ${JSON.stringify(html)}`);
    await page.waitForFunction("logs.length");
    const log = { msg: `${w_res} 加载失败`, w_res, w_type, w_err, w_xpath, category: 4, pluginVer: "2.0.3" };
    expect(await page.evaluate("logs")).toEqual([log]);
  }
  // Failed resources also raise `error` events, which the script error plugin must leave alone.
  expect(await page.evaluate("byDefault")).toEqual([]);
});

test("script errors and rejections are reported, whatever was thrown", async () => {
  const page = await openBarePage(pluginsAlone);
  // The events are dispatched by hand, with promises that are resolved, so that the browser adds
  // no rejections of its own. The proxy throws on every property read and so tests whether the
  // plugin survives looking at a reason.
  await page.evaluate(`{
    const place = { filename: "a.js", lineno: 1, colno: 2 };
    const error = { stack: "Error: x\\n at one\\n at two" };
    dispatchEvent(new ErrorEvent("error", { message: "Script error.", ...place, error }));
    dispatchEvent(new ErrorEvent("error", { message: "Uncaught x", ...place, error }));
    const unreadable = new Proxy({}, { get() { throw new Error("hands off"); } });
    for (const reason of ["a text", { message: "why" }, { message: "" }, 0, null, unreadable]) {
      const promise = Promise.resolve();
      dispatchEvent(new PromiseRejectionEvent("unhandledrejection", { promise, reason }));
    }
  }`);
  const place = { w_file: "a.js", w_line: 1, w_col: 2 };
  const common = { category: 1, sampleRate: 0.5, pluginVer: "2.0.8" };
  // A string is its own message and an object gives its `message`. The empty message, 0, null and
  // the unreadable proxy all fall back to the event's name.
  const messages = ["a text", "why", ...Array(4).fill("unhandledrejection")];
  // The stack loses its first line, which only repeats the message. For "Script error." both the
  // stack and the full stop are dropped.
  expect(await page.evaluate("logs.map(({ error, ...log }) => log)")).toEqual([
    { w_msg: "Script error", ...place, ...common, stack: "" },
    { w_msg: "Uncaught x", ...place, ...common, stack: " at one\n at two" },
    ...messages.map((w_msg) => ({ w_msg, ...common, stack: "", evtType: "unhandledrejection" })),
  ]);
  // By default the plugin ignores "Script error" and reports everything else just the same.
  expect(await page.evaluate("byDefault")).toEqual(["Uncaught x", ...messages]);
  expect(page.errors).toEqual([]);
});

test("on the example page, both collectors receive what the visitor breaks", async () => {
  const page = await openPage("http://www.vendaro.com/monitored");
  await page.waitForFunction(pluginsLoaded);
  for (const trouble of ["error", "rejection", "image"]) await page.click(`[data-trouble=${trouble}]`);
  // Each of the two collectors must list all three troubles, so six entries are awaited.
  for (const name of ["monitor", "error reporter"]) {
    for (const text of ["The cart has no goods", "The coupon service said no", "/missing/"]) {
      await page
        .locator("#records summary", { has: page.getByText(name, { exact: true }), hasText: text })
        .waitFor();
    }
  }
});
