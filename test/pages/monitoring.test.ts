/*
 * Runs a page monitor inside a browser and checks which records leave the page, when, and in what
 * form. A test usually opens a small document through `open`, provokes something in it with
 * `page.evaluate`, and reads the result in one of two ways. `received` polls what reached the
 * collector, while `keepBeacons` replaces `sendBeacon` so that records stay in the page's `sent`
 * list until `kept` takes them out. Both decode with `readUpload`, so expectations look alike.
 * Stubs go into `before`, since they must stand when the monitor starts.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { readUpload } from "../../devserver/services/monitoring-collector.ts";
import { startMonitor } from "../../src/perfmon/vigilo/start-monitor.ts";
import { parseQuery } from "../../src/shared/query.ts";
import { openMarketplace } from "../open-marketplace.ts";

const { marketplace, newPage } = openMarketplace();
const collector = "monitor.orvqlog.com";
/**
 * Has no scheme, so the scripts load over that of the page. The first test expects the same 2.3.17
 * as `sdk_ver` and in the request's header.
 */
const folder = "//g.orvqcdn.com/vigilo/2.3.17";

interface Small {
  /**
   * Spread over the defaults in `open`, so a test can replace `bid`, `rel` or `uid` as well as add
   * options.
   */
  options?: object;
  /** Runs before the monitor. */
  before?: string;
  /**
   * Stands ahead of both scripts, so plain script elements in it have run before `before` does.
   */
  head?: string;
  /**
   * Stands after the start script, so a script in it can still change the configuration which that
   * one left on the window.
   */
  body?: string;
}

/** A document that the monitor watches, with nothing else of ours. */
async function open(page: Page, { options, before = "", head = "", body = "" }: Small = {}) {
  // The space in the `uid` is there to be encoded: the record carries "an n" and the request's
  // header "an%20n".
  const start = startMonitor(
    { scripts: (id) => `${folder}/${id}.js`, inline: JSON.stringify },
    { bid: "shop", rel: "7", uid: "an n", ...options },
  );
  // Two script elements rather than one: an exception in `before` would end only its own script,
  // and the monitor would still start.
  const html = `<!doctype html><title>Small</title>${head}<script>${before}</script><script>${start}</script>${body}`;
  marketplace.faults.set("www.vendaro.com/small", { answer: { status: 200, type: "html", body: html } });
  // The address has a query outside ASCII and a fragment, which the page view must report apart
  // from each other: "?a=%E5%95%86" as `w_query` and "part" as `w_ref`.
  await page.goto("http://www.vendaro.com/small?a=商#part");
  await page.waitForFunction("window.__obsly");
}

/** What the collector has, once there are as many records as expected. */
async function received(count: number) {
  // One request can carry several records, so the requests are flattened into a single list. It is
  // a function because each poll has to read the requests anew.
  const logs = () => marketplace.records.all.flatMap(readUpload) as Record<string, any>[];
  // The number must be met exactly, so a caller counts every record of its page, including the
  // automatic page view unless `immediatePV` is false.
  await expect.poll(() => logs().length, { timeout: 10_000 }).toBe(count);
  return logs();
}

/** Keeps beacons in the page in place of sending them. */
const keepBeacons = "sent = []; navigator.sendBeacon = (...beacon) => sent.push(beacon);";
/**
 * `splice(0)` empties the list while reading it, so each call gives only the beacons since the
 * last one. The result has one inner array per beacon, which lets a test check how records were
 * grouped.
 */
const kept = async (page: Page) =>
  (await page.evaluate<[string, string?][]>("sent.splice(0)")).map(([address, body]) => {
    // The base serves addresses without a scheme or host, for which `new URL` would throw.
    // `slice(1)` takes off the question mark.
    const { pathname: path, search } = new URL(address, "http://x");
    return readUpload({ path, query: search.slice(1), body: body ?? "" }) as Record<string, any>[];
  });

/**
 * Each plugin comes in a script of its own and sets a global, so the expression turns truthy only
 * when both have run.
 */
const pluginsArrived = "window.vigiloJserrorPlugin && window.vigiloResourcePlugin";

test("a visitor who leaves takes nothing along: errors, failed pictures and earlier records arrive", async () => {
  const page = await newPage();
  await open(page, {
    options: { plugins: ["jserror", "resource"] },
    before: `
      __vigiloLogQueue = [["report", { category: 1, w_msg: "first" }], ["nothing"],
        ["reportApi", { url: "api.x", method: "GET", queryString: { a: 1, b: "商" }, body: { c: 1 }, status: "200", c2: "X" }]];`,
  });
  await page.waitForFunction(pluginsArrived);
  // Timers give each throw a task of its own, so none keeps the next from happening. Cutting the
  // last unit off the emoji leaves half a surrogate pair, which must survive the upload. The
  // promise at the end is the value of the block, so `evaluate` returns only after the picture has
  // failed.
  await page.evaluate(`{
    setTimeout(() => { throw new TypeError("broken 😀".slice(0, -1)); });
    setTimeout(() => { throw "only a text"; });
    setTimeout(() => { throw null; });
    setTimeout(() => Promise.reject(new Error("refused")));
    setTimeout(() => Promise.reject());
    const picture = document.body.appendChild(new Image());
    picture.src = "/missing.png";
    new Promise((resolve) => { picture.onerror = resolve; });
  }`);
  // This error is reported while the page is already being left, so its record has to get out
  // during the navigation to about:blank.
  await page.evaluate(
    `addEventListener("beforeunload", () => __obsly.reportJSError(new Error("last words")))`,
  );
  await page.goto("about:blank");
  // Two records come from the queue, since "nothing" yields none. With the page view, five thrown
  // or rejected values, the picture and the last words that makes 2 + 1 + 5 + 1 + 1 = 10.
  const logs = await received(10);
  const errors = logs.filter(({ type }) => type === "jserr");
  // Sorted, because the order of arrival is not what counts here. A rejection without a reason has
  // no message and is told under the name of its event.
  expect(errors.map(({ w_msg }) => w_msg).sort()).toEqual([
    "Error: last words",
    "Uncaught TypeError: broken \uD83D",
    "Uncaught null",
    "Uncaught only a text",
    "first",
    "refused",
    "unhandledrejection",
  ]);
  expect(logs.find(({ type }) => type === "resloadfail")).toMatchObject({
    msg: "http://www.vendaro.com/missing.png 加载失败",
    w_xpath: "html > body > img",
  });
  // The call was queued before the monitor came. Its `queryString` object is flattened into one
  // text, its body is written as JSON, the missing time becomes 0, and the additional `c2` passes
  // through.
  expect(logs.find(({ type }) => type === "api")).toMatchObject({
    w_res: "api.x",
    w_param: "a=1&b=商",
    w_body: '{"c":1}',
    w_rc: "200",
    w_rt: 0,
    c2: "X",
  });
  const view = logs.find(({ type }) => type === "flow")!;
  expect(view).toMatchObject({
    uid: "an n",
    w_bid: "shop",
    w_rel: "7",
    w_url: "http://www.vendaro.com/small",
    w_query: "?a=%E5%95%86",
    w_ref: "part",
    w_title: "Small",
    sdk_ver: "2.3.17",
    w_send_mode: "beacon",
  });
  // Names with a leading underscore, such as the `_forcePost` of a later test, must not reach the
  // collector.
  expect(Object.keys(view).filter((name) => name.startsWith("_"))).toEqual([]);
  const { query } = marketplace.records.all[0]!;
  expect(query).toMatch(/&browzo_param_str=prveosfrnwutmisv$/);
  expect(parseQuery(query)["obsly-header"]).toMatch(
    /^app=shop&cp=none&de=4&seq=\d{13}&tm=\d{10}&ud=an%20n&ver=7&type=\w+&sver=2.3.17&sign=[\da-f]{32}$/,
  );
});

test("errors and calls wait three seconds; equal errors count as one, and a page view takes all along", async () => {
  const page = await newPage();
  // With the clock installed and paused, the page's timers fire only through `runFor`, which makes
  // the three seconds exact to the millisecond.
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(1000);
  await open(page, { before: keepBeacons });
  // One millisecond is enough for the page view to go out. Taking it from the list here leaves the
  // list empty for the steps that follow.
  await page.clock.runFor(1);
  expect(await kept(page)).toMatchObject([[{ type: "flow" }]]);

  const fail = (message: string) => page.evaluate(`__obsly.report({ category: 1, w_msg: "${message}" })`);
  await fail("again");
  await page.clock.runFor(1000);
  await fail("again");
  await fail("another");
  await page.evaluate(`__obsly.report({ category: 4, w_res: "x.png" })`);
  // The wait runs from the first record and is not extended by later ones: 1000 + 1999 = 2999 ms
  // after the first "again" nothing has left, and one millisecond later everything has.
  await page.clock.runFor(1999);
  expect(await kept(page)).toEqual([]);
  await page.clock.runFor(1);
  // Two beacons: errors travel together and the failed resource goes apart. The second "again"
  // raised the count of the first to 2 and made no record of its own.
  expect(await kept(page)).toMatchObject([
    [
      { w_msg: "again", w_cnt: 2 },
      { w_msg: "another", w_cnt: 1 },
    ],
    [{ type: "resloadfail" }],
  ]);

  // Counting starts over once a batch is sent, hence `w_cnt` 1. The clock stands still here, so it
  // is the page view that pushes the waiting error out, and ahead of itself.
  await fail("again");
  await page.evaluate("__obsly.reportFlow()");
  expect(await kept(page)).toMatchObject([[{ w_msg: "again", w_cnt: 1 }], [{ type: "flow" }]]);
});

test("ten thousand equal errors in a second are one record", async () => {
  const page = await newPage();
  await open(page, {
    options: { plugins: ["jserror"] },
    before: `${keepBeacons} timers = 0; wait = setTimeout; setTimeout = (...all) => { timers++; return wait(...all) };`,
  });
  // Waits for the plugin and for the page view in one expression. Its `splice` also removes that
  // view, so the last expectation sees the errors alone.
  await page.waitForFunction("window.vigiloJserrorPlugin && sent.splice(0).length");
  await page.evaluate(`for (let i = 0; i < 10000; i++) {
    dispatchEvent(new ErrorEvent("error", { message: "again", error: new Error("again") }));
  }`);
  // `before` wrapped `setTimeout` in a counter. A timer for each error would bring this to 10,000.
  expect(await page.evaluate("timers")).toBeLessThan(10);
  // The event makes the monitor send what is waiting, without the three seconds having to pass.
  await page.evaluate(`dispatchEvent(new Event("pagehide"))`);
  expect(await kept(page)).toMatchObject([[{ w_msg: "again", w_cnt: 10_000 }]]);
});

/**
 * Code 0 marks an answer as a success. The refused configuration further down has code 1, and its
 * rates must not be applied.
 */
const shares = (config: unknown) => ({ type: "json", body: JSON.stringify({ code: 0, config }) });
/**
 * Five records, of the categories 1, 2, 1000 and 1001 and, from `reportFlow`, 5. Which of them
 * come out shows the sampling rates in force.
 */
const reportAll = `
  __obsly.report({ category: 1, w_msg: "x" }).report({ category: 2 }).report({ category: 1000 }).report({ category: 1001 });
  __obsly.reportFlow()`;

test("the collector's sampling counts, on the next page too, until it is half an hour old", async () => {
  const page = await newPage();
  await page.clock.install({ time: 0 });
  // The monitor's 2.3.17 lies below the first range and inside the second, from 2.3.0 to 2.3.17.5.
  // The third entry names no version and would let everything pass, so the result also shows that
  // the earlier match wins.
  marketplace.faults.set("/api/v1/jconfig", {
    answer: shares([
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
  // The key ends with the `bid`. Once it is there, the configuration has been fetched and stored.
  const ready = "localStorage['vigiloreporter:dynamicConf:shop']";
  await open(page, { before: keepBeacons });
  await page.waitForFunction(ready);
  await page.evaluate(`sent.length = 0; ${reportAll}`);
  // Category 1 falls to the rate 0 of `jserr`, 2 to the common "0%", and 1000 to its own
  // `category_rate`. 1001 stays through the "100%" of `jssdkidx`, and 5 through the 1 of `flow`.
  expect((await kept(page)).flat().map(({ category }) => category)).toEqual([1001, 5]);

  // From now on the collector would share no rates at all, so the unchanged result on the next
  // page can only come from the stored copy.
  marketplace.faults.set("/api/v1/jconfig", { answer: shares([]) });
  await open(page, { before: keepBeacons });
  await page.evaluate(`sent.length = 0; ${reportAll}`);
  expect((await kept(page)).flat().map(({ category }) => category)).toEqual([1001, 5]);

  // 1,800,000 ms are thirty minutes, after which the stored copy counts as too old and the next
  // record prompts a new request.
  await page.clock.fastForward(1_800_000);
  // The wait is set up before the call that causes the request, as an answer that came earlier
  // would be missed.
  const answer = page.waitForResponse(/jconfig/);
  await page.evaluate("__obsly.reportFlow()");
  await answer;
  await page.waitForFunction(ready);
  await page.evaluate(`sent.length = 0; ${reportAll}`);
  expect((await kept(page)).flat().map(({ category }) => category)).toEqual([1, 2, 1000, 1001, 5]);
});

test.each([
  ["a configuration that is no JSON", { answer: { body: "<html>nonsense" } }],
  ["a configuration of another form", { answer: shares([null, { common: 0, config: 7 }]) }],
  [
    "a configuration that was refused",
    { answer: { body: '{"code":1,"config":[{"common":{"sampleRate":0}}]}' } },
  ],
  ["a collector that fails", { answer: { status: 500 } }],
  ["a collector that hangs", { silent: "hang" }],
  ["a collector that cuts the connection", { silent: "drop" }],
] as const)("%s stops no record and harms no page", async (_, fault) => {
  const page = await newPage();
  // The fault covers the collector's whole host. Records are therefore read from the beacons kept
  // in the page.
  marketplace.faults.set(collector, fault);
  await open(page, { options: { plugins: ["jserror"] }, before: keepBeacons });
  await page.evaluate(reportAll);
  // Five come from `reportAll`; the automatic page view may be among the beacons too, so the
  // number is a lower bound.
  expect((await kept(page)).flat().length).toBeGreaterThanOrEqual(5);
  // A configuration that could not be used must leave nothing in storage, or it would go on to
  // affect later pages.
  expect(await page.evaluate("localStorage.length")).toBe(0);
  expect(page.errors).toEqual([]);
});

test.each([
  ["an iPhone", { userAgent: "iPhone OS 16" }, "", "beacon"],
  ["a browser without beacons", {}, "navigator.sendBeacon = undefined;", "img"],
  ["a page that asks for it", {}, "", "beacon"],
])("on %s each record is a request of its own", async (name, context, before, mode) => {
  const page = await newPage(context);
  const options = name.startsWith("a page") ? { supportBeaconBody: false } : {};
  // Without the automatic page view exactly two records are due, and without the delay nothing
  // gathers them into one request.
  await open(page, { before, options: { ...options, immediatePV: false, delay: false } });
  // An ampersand and a character outside ASCII would spoil a record that travels in an address
  // unencoded.
  await page.evaluate(`__obsly.report({ category: 1, w_msg: "1&2" }).report({ category: 1, w_msg: "商" })`);
  const logs = await received(2);
  expect(logs.map(({ w_msg, w_send_mode }) => `${w_msg} ${w_send_mode}`).sort()).toEqual([
    `1&2 ${mode}`,
    `商 ${mode}`,
  ]);
});

test("what is too large for a beacon is posted, and costs the others nothing", async () => {
  const page = await newPage();
  await open(page, { options: { immediatePV: false } });
  // 70,000 characters exceed the 64 KiB that browsers accept for beacons. The small records
  // reported before and after the large one must still arrive.
  await page.evaluate(`{
    const large = "x".repeat(70000);
    __obsly.report({ category: 2, w_resp: "small" }).report({ category: 2, w_resp: large }).report({ category: 2 });
    __obsly.report({ category: 100001, bl1: large, bl16: 1, c1: large, c2: { a: 1 }, _forcePost: true });
  }`);
  const logs = await received(4);
  const dump = logs.find(({ category }) => category === 100001);
  // `bl1` arrives whole under the name `w_bl1`, while the number in `bl16` keeps its name. `c1` is
  // cut from 70,000 to 128 characters, and the object in `c2` becomes JSON text.
  expect(dump).toMatchObject({ w_bl1: "x".repeat(70000), bl16: 1, c1: "x".repeat(128), c2: '{"a":1}' });
  expect(dump!.w_send_mode).toBe("fetch");
});

test("a record that can't be written is dropped alone, and each failure is told once", async () => {
  const page = await newPage();
  await open(page, {
    before: keepBeacons,
    options: { immediatePV: false, rel: "of the page" },
  });
  // An object that contains itself can't be written as JSON. It is reported twice, and once more
  // as the body of a call; after that `beforeSend` throws a hundred times with one message and
  // once with a random one. With `delay` false, records enter `sent` in the order of reporting.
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
  const logs = (await kept(page)).flat();
  // The monitor's own failure record has no `c1`, so it shows as its `w_bid`, "vigilo-next". It
  // stands once, between "one" and "two", however many failures follow. "no" is missing because
  // `beforeSend` returned false for it.
  expect(logs.map(({ c1, w_bid }) => c1 ?? w_bid)).toEqual(["one", "vigilo-next", "two", "three"]);
  expect(page.errors).toEqual([]);
});

test("a page that replaced what browsers offer is watched as far as it can be", async () => {
  const page = await newPage();
  // Of the three plugins only `jserror` can be loaded; the empty id and the unknown name must not
  // stop it. Storage throws on each write, and `debug` has no console to write to.
  await open(page, {
    options: { debug: true, plugins: ["jserror", { id: "" }, "unknown"] },
    before: "console = fetch = Image = XMLHttpRequest = null; Storage.prototype.setItem = () => { throw 1 };",
  });
  await page.waitForFunction("window.vigiloJserrorPlugin");
  await page.evaluate("__obsly.reportFlow()");
  // The automatic page view and the one just asked for.
  await received(2);
  expect(page.errors).toEqual([]);
});

test("in the group's browser the monitor leaves to it what it does itself", async () => {
  const page = await newPage({ userAgent: "BRKQ/2.13.3.1" });
  // Gives the source text of a plugin whose constructor puts its options into `all`, which shows
  // which plugins were created and with what options.
  const plugin = (id: string) =>
    `{ id: "${id}", enableTrace: true, plugin: class { constructor(o) { o.init = 1; all.push(o) } init() {} } }`;
  await open(page, {
    head: '<meta name="obsly-bid" content="shop">',
    before: `
      ${keepBeacons} all = []; told = [];
      nativeObslyReport = { enablePerformanceReport: 1 };
      browzoapi = { invoke(name, message, success) { told.push([name, message]); success("pr=1"); } };
      browzo = { window: { performance: { pt: 3 } } };`,
    body: `<script>__vigilo_conf.plugins = [${["jserror", "interface", "own"].map(plugin)}]</script>`,
  });
  await page.waitForFunction("told.length");
  // `jserror` is not created at all, `interface` is created for tracing only, and a plugin of the
  // page's own is left as it is.
  expect(await page.evaluate("all.map(({ id, onlyForTrace }) => [id, onlyForTrace])")).toEqual([
    ["interface", true],
    ["own", undefined],
  ]);
  await page.evaluate("__obsly.reportFlow()");
  // First the browser is asked for its parameters; the stub answers "pr=1", and that text comes
  // back in the arguments of the record handed over. No beacon is sent besides.
  expect(await page.evaluate("told")).toMatchObject([
    ["biz.browzoparams", { params: "prveosfrnwutmisv" }],
    ["webMonitor.reportObslyLog", { type: "flow", immediate: 1, args: { browzo_param: "pr=1" } }],
  ]);
  expect(await kept(page)).toEqual([]);
});

test("a page that is rendered ahead has its view when it is shown, once", async () => {
  const page = await newPage();
  await open(page, {
    before: `${keepBeacons} shown = 0; trevik = { env: { isPrerender: true } };
      addEventListener("obslypageforeground", () => shown++);`,
  });
  // Gives a view that was sent too early the time to show up in the list.
  await page.evaluate("new Promise((resolve) => setTimeout(resolve, 10))");
  expect(await kept(page)).toEqual([]);
  // Either event can tell that the page is shown. With both dispatched, the second must add
  // neither a view nor another foreground event.
  await page.evaluate(
    `for (const type of ["prerendercommit", "touchstart"]) document.dispatchEvent(new Event(type))`,
  );
  expect(await kept(page)).toMatchObject([[{ type: "flow" }]]);
  expect(await page.evaluate("shown")).toBe(1);
});

test("until it is ready a reporter keeps its records, and learns who the visitor is", async () => {
  const page = await newPage();
  await open(page, { before: keepBeacons, options: { immediatePV: false } });
  // This second reporter has not been set ready, so its records wait. The visitor and the release
  // become known only after the three were reported.
  await page.evaluate(`{
    other = vigiloNext.getVigiloInstance({ bid: "b", immediatePV: false });
    other.report({ category: 1001 }).report({ category: 1001, bid: "own", uid: "own" }).report({ category: 1001, uid: null });
    other.setConfig({ uid: "known", rel: "8", plugins: ["none"] });
  }`);
  expect(await kept(page)).toEqual([]);
  await page.evaluate("other.setReady(); new Promise((resolve) => setTimeout(resolve))");
  // The values are filled in on sending: the first record and the one with a null `uid` take
  // "known", while the second keeps its own `uid` and `bid`. All three leave in one beacon.
  expect(await kept(page)).toMatchObject([
    [{ uid: "known", w_rel: "8", w_bid: "b" }, { uid: "own", w_rel: "8", w_bid: "own" }, { uid: "known" }],
  ]);
  expect(await page.evaluate("vigiloNext.getVigiloSingleton() === __vigilo && other !== __vigilo")).toBe(
    true,
  );
});

/** Both plugins, with reporters that only keep what they are given. */
const pluginsAlone = {
  head: `<script src="${folder}/vigilo-jserror.iife.js"></script><script src="${folder}/vigilo-resource.iife.js"></script>`,
  before: `
    logs = []; usual = [];
    const reporter = { report: (log) => logs.push(log) };
    new vigiloResourcePlugin({ id: "resource" }).init(reporter);
    new vigiloJserrorPlugin({ id: "jserror", sampleRate: 0.5, ignoreScriptError: false }).init(reporter);
    new vigiloJserrorPlugin({ id: "jserror" }).init({ report: ({ w_msg }) => usual.push(w_msg) });`,
  body: `<div id="app" class="main page"></div>`,
};

test("failed resources are told with their kind and place", async () => {
  const page = await newPage();
  // The plugin files are plain scripts in the head, so their classes exist by the time `before`
  // creates the plugins.
  await open(page, pluginsAlone);
  const missing = "http://www.vendaro.com/x";
  const place = "html > body > div#app.main.page >";
  // The place has at most five steps: the picture inside p > b > i > u > s loses everything above
  // the b. An address is told in full, except for the svg image, whose "x" stays as written.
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
    // `w_err` is undefined in the rows without a fifth value, and `toEqual` treats such a property
    // as absent.
    const log = { msg: `${w_res} 加载失败`, w_res, w_type, w_err, w_xpath, category: 4, pluginVer: "2.0.3" };
    expect(await page.evaluate("logs")).toEqual([log]);
  }
  expect(await page.evaluate("usual")).toEqual([]);
});

test("script errors and rejections are told, whatever was thrown", async () => {
  const page = await newPage();
  await open(page, pluginsAlone);
  // Made-up events allow details that real errors seldom have. The promise is an already fulfilled
  // one, so the browser raises no rejection by itself. Reading any property of the proxy throws,
  // which the plugin has to survive.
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
  // Of the six reasons only the text and the object with a message say something. The empty
  // message, 0, null and the proxy fall back to the name of the event.
  const messages = ["a text", "why", ...Array(4).fill("unhandledrejection")];
  // `error` is taken off inside the page, before the logs are handed to the test. The stack loses
  // its first line, and a bare "Script error." loses its full stop and its stack.
  expect(await page.evaluate("logs.map(({ error, ...log }) => log)")).toEqual([
    { w_msg: "Script error", ...place, ...common, stack: "" },
    { w_msg: "Uncaught x", ...place, ...common, stack: " at one\n at two" },
    ...messages.map((w_msg) => ({ w_msg, ...common, stack: "", evtType: "unhandledrejection" })),
  ]);
  // Without `ignoreScriptError: false` the plugin passes over "Script error", so this list starts
  // with the second event.
  expect(await page.evaluate("usual")).toEqual(["Uncaught x", ...messages]);
  expect(page.errors).toEqual([]);
});

test("on the page under watch, both collectors hear of what the visitor breaks", async () => {
  const page = await newPage();
  await page.goto("http://www.vendaro.com/monitored");
  await page.waitForFunction(pluginsArrived);
  for (const trouble of ["error", "rejection", "picture"]) await page.click(`[data-trouble=${trouble}]`);
  for (const name of ["monitor", "error reporter"]) {
    for (const text of ["The cart has no goods", "The coupon service said no", "/missing/"]) {
      // Two names and three texts make six records to wait for. The name is matched exactly, so a
      // longer text that merely contains it won't do.
      await page
        .locator("#records summary", { has: page.getByText(name, { exact: true }), hasText: text })
        .waitFor();
    }
  }
});
