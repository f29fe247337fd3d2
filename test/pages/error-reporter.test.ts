/*
 * Runs the error reporter's script in small documents and checks which records leave the page,
 * when, and with what in them. `open` answers a made-up address with a document that configures
 * and loads the reporter, after any code a test wants to run first. Records are then read in two
 * ways: `received` takes them from the marketplace's collector, and `kept` from a list in the
 * page, where a replaced `sendBeacon` puts them. Tests about timing install a fake clock before
 * `open`, so that the reporter's timers run on it. `Math.random` is fixed where sampling decides.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { parseQuery } from "../../src/shared/query.ts";
import { openMarketplace } from "../open-marketplace.ts";

const { marketplace, newPage } = openMarketplace();
const collector = "stat.orvqlog.com";

interface Small {
  /** The reporter's configuration. Without one, all records are sent but the page view. */
  config?: object;
  /** Runs before the reporter. */
  before?: string;
  body?: string;
}

/** A document that loads the reporter and nothing else of ours. */
async function open(page: Page, { config, before = "", body = "" }: Small = {}) {
  // A test's own settings come last and win. A sampling of n sends about one record in n, so
  // `p_sampling` of 1e9 holds back the page view, and a test that wants it passes 1.
  const settings = JSON.stringify({ sampling: 1, p_sampling: 1e9, ...config });
  const html = `<!doctype html><html><head><meta name="viewport" content="width=device-width">
    <script>g_config = { faultline2: ${settings} }; ${before}</script>
    <script src="//g.orvqcdn.com/faultline2/5.6.22/faultline2.js"></script></head><body>${body}</body></html>`;
  marketplace.faults.set("www.vendaro.com/small", { answer: { status: 200, type: "html", body: html } });
  await page.goto("http://www.vendaro.com/small?a=商");
}

/**
 * The body is JSON, and its `gokey` is encoded as a whole on top of its single values. Only the
 * outer layer comes off here; the values keep theirs until `parseQuery`, so that a `&` within a
 * message doesn't split it.
 */
const queryText = (body: string) => decodeURIComponent(JSON.parse(body).gokey);

/** The query texts that the collector has, once there are as many as expected. */
async function received(count: number) {
  const ours = () => marketplace.records.all.filter(({ path }) => path === "/faultline.3");
  await expect.poll(() => ours().length, { timeout: 10_000 }).toBe(count);
  return ours().map(({ query, body }) => (body ? queryText(body) : query));
}

/** Keeps beacons in the page in place of sending them. */
const keepBeacons = "sent = []; navigator.sendBeacon = (...beacon) => sent.push(beacon);";
/**
 * Takes the records out of the list, so each call returns only those since the last. The body is
 * the second argument of `sendBeacon`. The replacement returns the list's new length, which passes
 * for the true of an accepted beacon.
 */
const kept = async (page: Page) =>
  (await page.evaluate<[string, string][]>("sent.splice(0)")).map(([, body]) => parseQuery(queryText(body)));

test("records made before the script, uncaught errors and rejections leave in order", async () => {
  const page = await newPage();
  await open(page, {
    config: { pid: "shop", msg: "of the configuration" },
    before: `
      ${keepBeacons}
      document.cookie = "_nk_=%E5%95%86%";
      Faultline2 = [{ msg: "earlier 商&=", reverse1: "last", c1: 0, c2: "", c3: null }, { msg: "second" }];
      onerror = () => { handled = true; return true; };`,
    body: `<script>
      setTimeout(() => { throw new TypeError("broken"); });
      setTimeout(() => { throw "only a text"; });
      setTimeout(() => { throw null; });
      setTimeout(() => Promise.reject(Object.assign(new Error("refused"), { self: window })));
      setTimeout(() => Promise.reject());
    </script>`,
  });
  // Two queued records and four errors make six. The rejection without a reason sends none, or it
  // would turn up as the seventh in place of the error pushed next.
  await page.waitForFunction("sent.length === 6");
  await page.evaluate(`Faultline2.push(new Error("caught"))`);
  await page.waitForFunction("sent.length === 7");
  const [earlier, second, error, text, nothing, rejection, caught] = await kept(page);
  // The order of the keys is fixed. `c1` goes out with its 0, while `c3`, which is null, is left
  // out; the record's own `msg` replaces the one of the configuration.
  expect(Object.keys(earlier!).join("&")).toBe(
    "nick&screen&ua&headlessType&_version_&rtt&downlink&_v_type_&uniqId&timeOrigin&sampling&maxLogCount&noPostAtIOS&v&p_sampling&pid&msg&c1&network&logSeq&origin_url&overview&reverse1",
  );
  // The cookie ends in a lone percent sign and can't be decoded, so `nick` carries it as it
  // stands.
  expect(earlier).toMatchObject({
    nick: "%E5%95%86%",
    _version_: "5.6.22",
    pid: "shop",
    msg: "earlier 商&=",
    c1: "0",
  });
  expect(earlier!.uniqId).toMatch(/^j[0-9a-v]{31}$/);
  expect(second!.msg).toBe("second");
  expect(error).toMatchObject({ msg: "Uncaught TypeError: broken", type: "error", sampling: "1" });
  expect(JSON.parse(error!.stack!).stack[0]).toMatchObject({
    line: Number(error!.line),
    col: Number(error!.col),
  });
  expect(text).toMatchObject({ msg: "Uncaught only a text", stack: '{"stack":[]}' });
  expect(nothing!.msg).toBe("Uncaught null");
  // The reason refers to `window`, which contains itself. Plain `JSON.stringify` would throw on
  // it, so a fixed text stands in its place.
  expect(rejection!.message).toMatch(
    /^unhandledrejection:{"stack":".*","message":"refused","self":"__Circular_Reference_Object__","name":"Error"}$/,
  );
  expect(caught).toMatchObject({ msg: "caught", line: expect.stringMatching(/^\d+$/) });
  expect(await page.evaluate("handled")).toBe(true);
});

test("a record leaves 10 ms after it was pushed, and at once when the page is left", async () => {
  const page = await newPage();
  await page.clock.install({ time: 0 });
  // From here the time moves only through `runFor`, which makes the limit of 10 ms exact: nothing
  // after 9, the record after one more.
  await page.clock.pauseAt(1000);
  await open(page, { before: keepBeacons });
  const push = (msg: string) => page.evaluate(`Faultline2.push({ msg: "${msg}" })`);
  await push("first");
  await page.clock.runFor(9);
  expect(await kept(page)).toEqual([]);
  await page.clock.runFor(1);
  expect(await kept(page)).toMatchObject([{ msg: "first" }]);
  await push("waiting");
  await page.evaluate(`dispatchEvent(new Event("beforeunload"))`);
  await push("late");
  // The clock hasn't moved since `waiting` was pushed, so neither record can have left by the
  // timer.
  expect(await kept(page)).toMatchObject([{ msg: "waiting" }, { msg: "late" }]);
});

test("sampling, the limit and error filters decide what is sent", async () => {
  const page = await newPage();
  await open(page, {
    config: { sampling: 100, maxLogCount: 8 },
    before: `${keepBeacons} Math.random = () => 0.05;`,
  });
  // A record goes when the fixed 0.05 is below 1 divided by its sampling: 10 gives 0.1 and passes,
  // 20 gives 0.05 and doesn't, nor does the configured 100. A fraction is turned round, 0.1 into
  // 10. Zero and negative numbers let the record through, `often` doesn't, and the page view goes
  // in spite of its 1000.
  await page.evaluate(`{
    const push = (record) => Faultline2.push(record);
    push({ msg: "of the configuration" });
    for (const sampling of [0.1, 2.5, 1, 0, -3, 20, "10", "often"]) push({ msg: "sampled", sampling });
    push({ msg: "__PV", type: "pv", sampling: 1000 });
    Faultline2.setJsErrorFilters([() => { throw 1 }, ({ message }) => message === "known"]);
    push({ msg: "known", type: "error", sampling: 1 });
    push({ msg: "too many", sampling: 1 });
  }`);
  // Six samples, the page view and the known error fill `maxLogCount` of 8, which shuts out the
  // last push. A filter that throws stops nothing, and the matching one doesn't drop a pushed
  // error: it leaves as `manual`, with a code that notes the bypass.
  await page.waitForFunction("sent.length > 7");
  const records = await kept(page);
  expect(
    records.map(({ msg, sampling, type = "", code = "" }) => [msg, sampling, type, code].join()),
  ).toEqual([
    "sampled,10,,",
    "sampled,2.5,,",
    "sampled,1,,",
    "sampled,0,,",
    "sampled,-3,,",
    "sampled,10,,",
    "__PV,1000,pv,",
    "known,1,manual,bypass-error-validator-check-true",
  ]);
});

test("without beacons records become picture requests, shortened where an emoji may be cut", async () => {
  const page = await newPage();
  await open(page, { before: "navigator.sendBeacon = undefined;" });
  await page.evaluate(`Faultline2.push({ msg: "-" + "😀".repeat(3000), c1: "whole 😀" })`);
  await page.evaluate(`Faultline2.push({ msg: "nothing but a beacon would do" }, true)`);
  const [text] = await received(1);
  const { msg, c1 } = parseQuery(text!);
  // The text is cut at 512 UTF-16 units. The hyphen takes 1 and 255 emojis take 510, which leaves
  // one unit for half of the next emoji; as half a pair can't be encoded, it becomes U+FFFD.
  expect(msg).toBe(`-${"😀".repeat(255)}\uFFFD`);
  expect(c1).toBe("whole 😀");
});

test.each([
  ["a collector that hangs", { silent: "hang" }, ""],
  ["a collector that cuts the connection", { silent: "drop" }, ""],
  ["a collector that fails", { answer: { status: 500, body: "no" } }, ""],
  [
    "a page that replaced what browsers offer",
    undefined,
    "console = fetch = Image = PerformanceObserver = screen = null; Math.random = () => 0;",
  ],
  [
    "a page without a clean configuration",
    undefined,
    "g_config.faultline2 = 'x'; g_config.faultline2.sampling = 1;",
  ],
] as const)("%s doesn't harm the page", async (_, fault, before) => {
  const page = await newPage();
  marketplace.faults.set(collector, fault);
  // Counts the beacons and passes them on. `apply(this, arguments)` matters, since the native
  // method refuses to run without `navigator` as its `this`. The counter is set up before the
  // row's own code, which may replace what the browser offers.
  const beacons =
    "beacons = 0; send = navigator.sendBeacon; navigator.sendBeacon = function () { beacons++; return send.apply(this, arguments); };";
  await open(page, { before: beacons + before, body: "<p>A page</p>" });
  await page.evaluate(
    `Faultline2.push({ msg: "x", sampling: 1 }); Faultline2.push({ msg: "y", sampling: "?" })`,
  );
  await page.waitForFunction("beacons === 1");
  expect(page.errors).toEqual([]);
});

test("ten thousand equal errors cost twenty records", async () => {
  const page = await newPage();
  await open(page, {
    before: `${keepBeacons} timers = 0; wait = setTimeout; setTimeout = (...all) => { timers++; return wait(...all) };`,
  });
  await page.evaluate(`for (let i = 0; i < 10000; i++) {
    dispatchEvent(new ErrorEvent("error", { message: "again", error: new Error("again") }));
    dispatchEvent(new PromiseRejectionEvent("unhandledrejection", { promise: Promise.resolve(), reason: "again" }));
  }`);
  // The loop fires 20,000 events. The timers are counted as well, because a dropped repeat that
  // still started one would burden the page just the same.
  await page.waitForFunction("sent.length === 20");
  expect(await page.evaluate("timers")).toBeLessThan(40);
});

test("in the marketplace's app the container tells about the device, and hears of the first screen", async () => {
  const page = await newPage({ userAgent: "Android 14 OrvqApp(VNDQ/10.12.0) Breezel/9.1.0" });
  // The container answers once with JSON text and once with an object, and the reporter has to
  // read both. Its rejected promise must end within the reporter: escaped, it would become an
  // unhandled rejection in the page.
  await open(page, {
    config: { pid: "shop" },
    before: `
      ${keepBeacons}
      calls = [];
      lib = { breezel: { call(service, method, params, success) {
        calls.push([service, method, params]);
        success({ getNetworkType: '{"type":"wifi"}', getUtdid: { utdid: "u1" } }[method]);
        return Promise.reject("not for the page");
      } } };`,
  });
  await page.evaluate(`Faultline2.push({ msg: "x" }); _FWLZ_FSP.forceStop();`);
  await page.waitForFunction("sent.length");
  expect(await kept(page)).toMatchObject([{ network: "wifi", utdid: "u1" }]);
  const timestamp = expect.any(Number);
  // Skips the two questions about the device, which come first.
  expect(await page.evaluate("calls.slice(2)")).toEqual([
    ["BZQPerformance", "onStage", { stage: { H5_FWLQ_displayedTime: timestamp } }],
    [
      "BZQPerformance",
      "onProperty",
      { property: { H5_FWLQ_UNIQID: expect.any(String), H5_FWLQ_PID: "shop" } },
    ],
  ]);
  expect(page.errors).toEqual([]);
});

test("a second copy of the script leaves the first in charge", async () => {
  const page = await newPage();
  await open(page, {
    before: `${keepBeacons} results = 0; addEventListener("faultline.fsp", () => results++);`,
  });
  await page.evaluate("first = Faultline2");
  await page.addScriptTag({ url: "//g.orvqcdn.com/faultline2/5.6.22/faultline2.js" });
  // Had the second copy added listeners too, this one error would make two records, and the result
  // event would be counted twice.
  await page.evaluate(`_FWLZ_FSP.forceStop(); dispatchEvent(new ErrorEvent("error", { message: "once" }))`);
  await page.waitForFunction("sent.length");
  expect(await kept(page)).toMatchObject([{ msg: "once" }]);
  expect(await page.evaluate("[Faultline2 === first, results]")).toEqual([true, 1]);
});

test("the first screen is found on a small page, and the page view tells of it", async () => {
  const page = await newPage();
  await open(page, {
    config: { p_sampling: 1 },
    before: `Math.random = () => 0.5; addEventListener("faultline.fsp", ({ detail }) => { result = detail; });`,
    body: `
      <style>div { height: 200px } img { width: 300px; height: 200px }</style>
      <div data-faultline-nofsp><p>Ignored with all that is in it</p></div>
      <ul class="goods list"><li><img id="goods" src="/missing.png"></li></ul>
      <script>
        const add = (html, to = document.body) => to.insertAdjacentHTML("beforeend", html);
        add("<div>Text</div><div style='position:fixed'>Fixed</div><div style='margin-top:2000px'>Below</div>");
        add("<p>More of the ignored</p>", document.querySelector("div"));
      </script>`,
  });
  // A picture that failed to load is `complete` too, so this waits for `/missing.png` to fail.
  await page.waitForFunction("_FWLZ_FSP.getFrames().length && goods.complete");
  // Only now the picture gets content that loads, so the detector has to notice it later than the
  // text around it.
  await page.evaluate(`goods.src = URL.createObjectURL(new Blob(
    ["<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>"], { type: "image/svg+xml" }))`);
  await page.waitForFunction("_FWLZ_FSP.getFrames().some((frame) => frame.imgSeq.length)");
  await page.evaluate("_FWLZ_FSP.forceStop()");
  // The first element of each frame is dropped. What remains is the picture and the visible text:
  // the ignored block, the fixed one and the one 2000 px further down don't count.
  const result = await page.evaluate<any>(`({
    ...result,
    frames: result.validFrames.map(({ elements }) => elements.slice(1).map((one) => one.id || one.textContent)),
  })`);
  expect(result).toMatchObject({
    endType: "force",
    haveIgnoreAttr: true,
    lastImg: '//BODY[1]/UL[@class="goods list"][1]/LI[1]/IMG[1]',
    frames: [["goods", "Text"]],
  });
  const [text] = await received(1);
  const record = parseQuery(text!);
  expect(Object.keys(record).slice(Object.keys(record).indexOf("dns")).join()).toBe(
    "dns,con,req,res,dcl,onload,ntype,msg,type,stack,__usertiming__,profileIndex,sfspLastImg,haveIgnoreAttr,__cls__,__lcp__,__fid__,__tbt__,reserve1,network,logSeq,origin_url",
  );
  expect(parseQuery(record.stack!)).toMatchObject({ sfsp: String(result.cost), sfspEndType: "0" });
  expect(JSON.parse(record.reserve1!).nodeLen).toBe(result.domSize);
  expect(JSON.parse(record.__usertiming__!).mark.fsp_ssr).toBe(Math.floor(result.ssrTime));
});

test("a visitor who leaves early takes the page view along", async () => {
  const page = await newPage();
  await open(page, { config: { p_sampling: 1 }, before: "Math.random = () => 0.5;", body: "<p>Text</p>" });
  await page.evaluate(`addEventListener("beforeunload", () => Faultline2.push({ msg: "last words" }))`);
  await page.goto("about:blank");
  const records = (await received(2)).map(parseQuery);
  const view = records.find(({ msg }) => msg === "__PV");
  expect(records.some(({ msg }) => msg === "last words")).toBe(true);
  expect(parseQuery(view!.stack!).sfspEndType).toBe("1");
});

// In `steps` a number lets that many milliseconds pass, `none` expects no record so far, and other
// text runs in the page. The sums include the 10 ms that a record waits: 2000 + 1010 is three
// seconds and 10 ms, 19,000 + 1010 is twenty seconds and 10 ms. The mark of 2500.7 leaves as 2500,
// without its fraction.
test.each([
  [
    "without detection: three seconds after the page has loaded",
    {
      config: { sfsp_enable: false },
      steps: [2000, "none", 1010],
      hasResult: false,
      stack: {},
    },
  ],
  [
    "rendered ahead: three seconds after it was shown",
    {
      config: { mode: "preload" },
      steps: [
        "Faultline2.push({ msg: 'dropped' })",
        9000,
        "Faultline2.setMode('normal')",
        2000,
        "none",
        1010,
      ],
      hasResult: false,
      stack: {},
    },
  ],
  [
    "with a mark of its own: when both the detector and the page are done",
    {
      config: { mode: "INTERACT" },
      steps: ["_FWLZ_FSP.forceStop()", 2000, "none", "Faultline2.markPerformance('fsp_canvas', 2500.7)", 10],
      hasResult: true,
      stack: { sfsp: "2500", sfspEndType: "3" },
    },
  ],
  [
    "with a mark that never comes: after twenty seconds",
    {
      config: { mode: "INTERACT" },
      steps: ["_FWLZ_FSP.forceStop()", 19_000, "none", 1010],
      hasResult: true,
      stack: { sfsp: "0", sfspEndType: "0" },
    },
  ],
] as const)("the page view of a page %s", async (_, { config, steps, hasResult, stack }) => {
  const page = await newPage();
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(1000);
  await open(page, {
    config: { ...config, p_sampling: 1 },
    before: `${keepBeacons} Math.random = () => 0.5;`,
  });
  for (const step of steps) {
    if (step === "none") expect(await kept(page)).toEqual([]);
    else if (typeof step === "number") await page.clock.runFor(step);
    else await page.evaluate(step);
  }
  const [record] = await kept(page);
  expect(record!.msg).toBe("__PV");
  for (const name of ["profileIndex", "__cls__"]) expect(name in record!).toBe(hasResult);
  expect(parseQuery(record!.stack ?? "")).toMatchObject(stack);
});

test("the page under watch shows what was broken and what arrived", async () => {
  const page = await newPage();
  await page.goto("http://www.vendaro.com/monitored");
  for (const trouble of ["error", "rejection", "text"]) await page.click(`[data-trouble=${trouble}]`);
  const rows = page.locator("#records summary");
  // Further rows and another order are accepted. The last text needs no click here, as it was
  // reported before the reporter had arrived.
  await expect
    .poll(() => rows.allTextContents(), { timeout: 10_000 })
    .toEqual(
      expect.arrayContaining([
        expect.stringContaining("The cart has no goods"),
        expect.stringContaining("The coupon service said no"),
        expect.stringContaining("Just a text, thrown as it is"),
        expect.stringContaining("Reported before the reporter had arrived"),
      ]),
    );
});
