/*
 * Runs the error reporter script in a real page and checks what reaches its collector, from the
 * first queued record to the page view. Tests open a page through `open`, which writes the
 * configuration and the page's own setup ahead of the script, then act on the page's `Faultline2`
 * and `_FWLZ_FSP` globals. What was sent is read in one of two ways: `stubBeacons` collects
 * records inside the page for `takeBeacons`, while without it they go to the collector and
 * `received` fetches them. Timing tests pause the page's clock and step it by hand, and sampling
 * tests pin `Math.random`, so the setup has to be in place before the script loads.
 */
import { expect, test } from "vitest";
import { parseQuery } from "../../../src/shared/urls/query.ts";
import { beaconQuery, stubBeacons, takeBeacons } from "../../support/faultline.ts";
import { type BarePage, eventually, openMarketplace, type PageOptions } from "../../support/index.ts";

const { marketplace, openPage, openBarePage, waitForRecords } = openMarketplace();
const collector = "stat.orvqlog.com";

/** A bare page with the reporter. Without a `config`, all records are sent but the page view. */
function open({ config, before = "", ...options }: BarePage & PageOptions & { config?: object }) {
  // The given `config` comes last, so a test replaces single keys and keeps the rest: `{
  // p_sampling: 1 }` lets the page view through while `sampling` stays 1.
  const faultline2 = { sampling: 1, p_sampling: 1e9, ...config };
  // The assignment to `g_config` precedes the test's own `before`, which can therefore still
  // damage or replace the configuration. The other options are spread last, so a test may override
  // `url` or `scripts`.
  return openBarePage({
    url: "http://www.vendaro.com/bare?a=商",
    before: `g_config = ${JSON.stringify({ faultline2 })}; ${before}`,
    scripts: ["faultline2"],
    ...options,
  });
}

/** The query strings that the collector has, once there are as many as expected. */
async function received(count: number) {
  // A record sent as a beacon has a body to be decoded; one sent as an image request has nothing
  // but its query. Callers get the same kind of string for both.
  const records = await waitForRecords({ path: "/faultline.3" }, count);
  return records.map(({ query, body }) => (body ? beaconQuery(body) : query));
}

// The two queued records come first because the page fills `Faultline2` as a plain array before
// the script exists. Every failure gets a timer of its own, since one throw would otherwise end
// the script block and the later failures wouldn't happen.
test("records made before the script, uncaught errors and rejections leave in order", async () => {
  // The cookie ends in a lone percent sign, which `decodeURIComponent` rejects with an exception.
  // The reporter has to survive that, and is expected to send the raw value as `nick`.
  const page = await open({
    config: { pid: "shop", msg: "of the configuration" },
    before: `
      ${stubBeacons}
      document.cookie = "_nk_=%E5%95%86%";
      Faultline2 = [{ msg: "earlier 商&=", reverse1: "last", c1: 0, c2: "", c3: null }, { msg: "second" }];
      onerror = () => { handled = true; return true; };`,
    body: `<script>
      setTimeout(() => { throw new TypeError("broken"); });
      setTimeout(() => { throw "only a string"; });
      setTimeout(() => { throw null; });
      setTimeout(() => Promise.reject(Object.assign(new Error("refused"), { self: window })));
      setTimeout(() => Promise.reject());
    </script>`,
  });
  // Two queued records and five failures make seven, yet six are expected: the rejection without a
  // reason sends nothing. If it did, `caught` below would receive the wrong record.
  await page.waitForFunction("sent.length === 6");
  await page.evaluate(`Faultline2.push(new Error("caught"))`);
  await page.waitForFunction("sent.length === 7");
  const [earlier, second, error, text, nothing, rejection, caught] = await takeBeacons(page);
  // The order of the fields is part of the check. `msg` keeps the place it has in the
  // configuration although the record replaces its value, and `reverse1` goes to the end. A zero
  // is a value, so `c1` is there, while the empty `c2` and the null `c3` are left out.
  expect(Object.keys(earlier!).join("&")).toBe(
    "nick&screen&ua&headlessType&_version_&rtt&downlink&_v_type_&uniqId&timeOrigin&sampling&maxLogCount&noPostAtIOS&v&p_sampling&pid&msg&c1&network&logSeq&origin_url&overview&reverse1",
  );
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
  // The stack travels as JSON within a field, and its top frame must agree with the separate
  // `line` and `col`, which arrive as text and so are converted first.
  expect(JSON.parse(error!.stack!).stack[0]).toMatchObject({
    line: Number(error!.line),
    col: Number(error!.col),
  });
  expect(text).toMatchObject({ msg: "Uncaught only a string", stack: '{"stack":[]}' });
  expect(nothing!.msg).toBe("Uncaught null");
  // `self` is the window, which refers to itself and can't be turned into JSON as it is. A marker
  // takes its place, and the remaining properties of the error survive.
  expect(rejection!.message).toMatch(
    /^unhandledrejection:{"stack":".*","message":"refused","self":"__Circular_Reference_Object__","name":"Error"}$/,
  );
  expect(caught).toMatchObject({ msg: "caught", line: expect.stringMatching(/^\d+$/) });
  // The page's own `onerror` was set before the script and returns true. It must still be called,
  // and its return value must not keep the reporter from recording the error.
  expect(await page.evaluate("handled")).toBe(true);
});

test("a record leaves 10 ms after it was pushed, and at once when the page is left", async () => {
  const page = await open({ clock: "paused", before: stubBeacons });
  const push = (msg: string) => page.evaluate(`Faultline2.push({ msg: "${msg}" })`);
  await push("first");
  // The clock stands still unless told to run, so the boundary is exact: nothing after 9 ms, the
  // record after one more.
  await page.clock.runFor(9);
  expect(await takeBeacons(page)).toEqual([]);
  await page.clock.runFor(1);
  expect(await takeBeacons(page)).toMatchObject([{ msg: "first" }]);
  await push("waiting");
  await push("waiting too");
  // Leaving flushes the two waiting records without the clock moving. "late" is pushed after the
  // event and still goes at once, because a timer might not fire any more on a page that is going
  // away.
  await page.evaluate(`dispatchEvent(new Event("beforeunload"))`);
  await push("late");
  expect(await takeBeacons(page)).toMatchObject([
    { msg: "waiting" },
    { msg: "waiting too" },
    { msg: "late" },
  ]);
  // A link has opened an app, and the page is still there.
  await page.clock.runFor(1000);
  // The second that has passed ends the state of leaving. The push waits for its 10 ms again, so
  // with the clock at rest nothing has been sent yet.
  await push("after all");
  expect(await takeBeacons(page)).toEqual([]);
});

// With the draw fixed at 0.05, a rate of 10 passes (0.05 × 10 = 0.5) and a rate of 20 just fails
// (0.05 × 20 = 1), as does the configured 100. A fraction is turned round, so 0.1 is sent as 10,
// and the text "10" counts as a number, whereas "often" drops the record. Zero and negative rates
// pass unchanged.
test("sampling, the limit and error filters decide what is sent", async () => {
  const page = await open({
    config: { sampling: 100, maxLogCount: 8 },
    before: `${stubBeacons} Math.random = () => 0.05;`,
  });
  await page.evaluate(`{
    const push = (record) => Faultline2.push(record);
    push({ msg: "of the configuration" });
    for (const sampling of [0.1, 2.5, 1, 0, -3, 20, "10", "often"]) push({ msg: "sampled", sampling });
    push({ msg: "__PV", type: "pv", sampling: 1000 });
    Faultline2.setJsErrorFilters([() => { throw 1 }, ({ message }) => message === "known"]);
    push({ msg: "known", type: "error", sampling: 1 });
    push({ msg: "too many", sampling: 1 });
  }`);
  // Eight records fill `maxLogCount`, so "too many" is missing. The page view leaves in spite of
  // its rate of 1000. The filter that throws doesn't stop the next one from matching "known",
  // which is then not dropped but sent as `manual` with a code that tells why.
  await page.waitForFunction("sent.length > 7");
  const records = await takeBeacons(page);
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

// A draw of 0 lets high rates through, so the rates themselves can be compared. Undefined, null
// and an empty string count as empty, but 0 is a rate and is kept. The frozen report shows that
// the default must be filled in without writing to the caller's object.
test("a typed report whose sampling is empty gets the default one", async () => {
  const page = await open({ config: { sampling: 3 }, before: `${stubBeacons} Math.random = () => 0;` });
  await page.evaluate(`{
    for (const sampling of [undefined, null, "", 0]) Faultline2.reportError({ message: "x", sampling });
    Faultline2.reportError(Object.freeze({ message: "frozen" }));
    Faultline2.reportError(new Error("caught"));
    Faultline2.reportCustom({ code: "c", message: "x", sampling: null });
    Faultline2.reportGatx({ api: "a", message: "x", success: false, sampling: "" });
    Faultline2.reportGatx({ api: "a", message: "without success" });
    Faultline2.setConfig({ sampling: null, p_sampling: "" });
    Faultline2.reportError({ message: "x" });
    Faultline2.reportPerf({ message: "x" });
    dispatchEvent(new Event("pagehide"));
  }`);
  // The filter leaves out records such as a page view, which leaving can send too. A caught
  // `Error` carries its text in `msg`, not `message`, hence the second condition. The `reportGatx`
  // call without `success` is absent from the expected list, and after `setConfig` has emptied the
  // rate, errors fall back to 1.
  const records = (await takeBeacons(page)).filter(({ message, msg }) => message || msg === "caught");
  expect(records.map(({ type, sampling }) => `${type} ${sampling}`).join()).toBe(
    "error 3,error 3,error 3,error 0,error 3,error 3,manual 100,gatx_perf 100,error 1,perf 10",
  );
});

test.each([
  ["", {}],
  ["process = { env: { NODE_ENV: 'test' } };", { env: { NODE_ENV: "test" } }],
])("after %j the global process is %j", async (before, expected) => {
  // A page that has a `process` keeps its own untouched; one that has none gets an empty object.
  const page = await open({ before });
  expect(await page.evaluate("process")).toEqual(expected);
});

// An emoji takes two UTF-16 units, and the leading "-" shifts the pairs by one. A cut at 512 units
// thus leaves 1 + 255 × 2 = 511 and half an emoji, which becomes U+FFFD. Were the half left as it
// is, `encodeURIComponent` would throw.
test("without beacons records become image requests, truncated where an emoji may be cut", async () => {
  const page = await open({ before: "navigator.sendBeacon = undefined;" });
  // The wait starts before the push and is awaited later; begun afterwards, it could miss the
  // request.
  const request = page.waitForRequest(/faultline\.3/);
  await page.evaluate(`Faultline2.push({ msg: "-" + "😀".repeat(3000), c1: "whole 😀" })`);
  await page.evaluate(`Faultline2.push({ msg: "nothing but a beacon would do" }, true)`);
  const [text] = await received(1);
  const { msg, c1 } = parseQuery(text!);
  expect(msg).toBe(`-${"😀".repeat(255)}\uFFFD`);
  expect(c1).toBe("whole 😀");
  const headers = await (await request).allHeaders();
  // This address holds nothing secret, so the referrer keeps its path and query. The next test has
  // a token in the address, and there just the origin remains.
  expect(headers.referer).toBe("http://www.vendaro.com/bare?a=%E5%95%86");
});

test("the request itself names its page without credentials", async () => {
  const url = "http://www.vendaro.com/bare?token=t0&a=1";
  const page = await open({ url, before: "navigator.sendBeacon = undefined;" });
  const request = page.waitForRequest(/faultline\.3/);
  await page.evaluate(`Faultline2.push({ msg: "x" })`);
  const { referer } = await (await request).allHeaders();
  expect(referer).toBe("http://www.vendaro.com/");
});

// The first three cases disturb the collector, the last two the page itself. Setting a property on
// the string 'x' is silently ignored in sloppy code, so the reporter finds a configuration that
// isn't an object.
test.each([
  ["a collector that hangs", { silent: "hang" }, ""],
  ["a collector that cuts the connection", { silent: "drop" }, ""],
  ["a collector that fails", { response: { status: 500, body: "no" } }, ""],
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
  marketplace.faults.set(collector, fault);
  // The wrapper counts and then passes the call on, so the request really meets the faulty
  // collector. `apply` keeps `navigator` as the receiver, without which `sendBeacon` throws.
  const beacons =
    "beacons = 0; send = navigator.sendBeacon; navigator.sendBeacon = function () { beacons++; return send.apply(this, arguments); };";
  const page = await open({ before: beacons + before, body: "<p>A page</p>" });
  await page.evaluate(
    `Faultline2.push({ msg: "x", sampling: 1 }); Faultline2.push({ msg: "y", sampling: "?" })`,
  );
  // One beacon, not two: "x" is sent, and "y" is dropped because its rate can't be read as a
  // number.
  await page.waitForFunction("beacons === 1");
  expect(page.errors).toEqual([]);
});

// The loop fires 20,000 events within one task. `setTimeout` is wrapped before the script loads so
// that the reporter's own timers are counted: a timer for each event would freeze a page that is
// already failing.
test("ten thousand equal errors cost twenty records", async () => {
  const page = await open({
    before: `${stubBeacons} timers = 0; wait = setTimeout; setTimeout = (...all) => { timers++; return wait(...all) };`,
  });
  await page.evaluate(`for (let i = 0; i < 10000; i++) {
    dispatchEvent(new ErrorEvent("error", { message: "again", error: new Error("again") }));
    dispatchEvent(new PromiseRejectionEvent("unhandledrejection", { promise: Promise.resolve(), reason: "again" }));
  }`);
  await page.waitForFunction("sent.length === 20");
  expect(await page.evaluate("timers")).toBeLessThan(40);
});

test("in the marketplace's app the container describes the device, and is sent the first screen", async () => {
  const page = await open({
    userAgent: "Android 14 OrvqApp(VNDQ/10.12.0) Breezel/9.1.0",
    config: { pid: "shop" },
    before: `
      ${stubBeacons}
      calls = [];
      lib = { breezel: { call(service, method, params, success) {
        calls.push([service, method, params]);
        success({ getNetworkType: '{"type":"wifi"}', getUtdid: { utdid: "u1" } }[method]);
        return Promise.reject("not for the page");
      } } };`,
  });
  await page.evaluate(`Faultline2.push({ msg: "x" }); _FWLZ_FSP.forceStop();`);
  await page.waitForFunction("sent.length");
  expect(await takeBeacons(page)).toMatchObject([{ network: "wifi", utdid: "u1" }]);
  const timestamp = expect.any(Number);
  // The first two calls are skipped because they ask for the network type and the device; what
  // follows is caused by `forceStop`.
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

// Detection is off in the configuration, so it starts with `enableFSP`. Here the container returns
// undefined instead of a promise, which the reporter has to put up with as well.
test("enabling first-screen detection twice reports to the app once", async () => {
  const page = await open({
    userAgent: "Android 14 OrvqApp(VNDQ/10.12.0) Breezel/9.1.0",
    config: { sfsp_enable: false },
    before: "calls = []; lib = { breezel: { call: (service, method) => void calls.push(method) } };",
  });
  expect(await page.evaluate("[Faultline2.enableFSP(), Faultline2.enableFSP()]")).toEqual([true, true]);
  await page.evaluate("_FWLZ_FSP.forceStop()");
  expect(await page.evaluate("calls.filter((method) => /^on/.test(method))")).toEqual([
    "onStage",
    "onProperty",
  ]);
});

// A second set of listeners would show up as a doubled record or a second `faultline.fsp` event,
// and a replaced global as a different `Faultline2`.
test("a second copy of the script leaves the first in charge", async () => {
  const page = await open({
    before: `${stubBeacons} results = 0; addEventListener("faultline.fsp", () => results++);`,
  });
  await page.evaluate("first = Faultline2");
  await page.addScriptTag({ url: "//g.orvqcdn.com/faultline2/5.6.22/faultline2.js" });
  await page.evaluate(`_FWLZ_FSP.forceStop(); dispatchEvent(new ErrorEvent("error", { message: "once" }))`);
  await page.waitForFunction("sent.length");
  expect(await takeBeacons(page)).toMatchObject([{ msg: "once" }]);
  expect(await page.evaluate("[Faultline2 === first, results]")).toEqual([true, 1]);
});

// The ignored block, the fixed element and the one 2000 px down must not count, which leaves the
// image and "Text". The paragraph added later to the ignored block tests that the attribute also
// covers new content.
test("the first screen is found on a small page, and goes into the page view", async () => {
  const page = await open({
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
  // The missing image has to fail first, after a frame was recorded. Loading a real one afterwards
  // then gives a frame that lists an image.
  await page.waitForFunction("_FWLZ_FSP.getFrames().length && goods.complete");
  await page.evaluate(`goods.src = URL.createObjectURL(new Blob(
    ["<svg xmlns='http://www.w3.org/2000/svg' width='9' height='9'/>"], { type: "image/svg+xml" }))`);
  await page.waitForFunction("_FWLZ_FSP.getFrames().some((frame) => frame.imgSeq.length)");
  await page.evaluate("_FWLZ_FSP.forceStop()");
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
  // `stack` is itself a query string within the record. Its `sfspEndType` is a code: the forced
  // end is "0" here.
  expect(parseQuery(record.stack!)).toMatchObject({ sfsp: String(result.cost), sfspEndType: "0" });
  expect(JSON.parse(record.reserve1!).nodeLen).toBe(result.domSize);
  expect(JSON.parse(record.__usertiming__!).mark.fsp_ssr).toBe(Math.floor(result.ssrTime));
});

test.each([
  [
    "swaps the source of its image",
    `await load(banner.querySelector("img"), slide)`,
    // The first swap still counts: what it replaces may have been a placeholder.
    { endType: "idle", doneAtMs: 3000 },
  ],
  [
    "replaces its slide",
    `banner.innerHTML = "<div style='height: 200px'>Slide " + slide + "</div>"`,
    // Only what came before the slides counts.
    { endType: "tail", doneAtMs: 2000 },
  ],
])("a carousel that %s doesn't prolong the first screen", async (_, showSlide, expected) => {
  const page = await open({
    clock: "paused",
    before: `
      addEventListener("faultline.fsp", ({ detail }) => { result = detail; });
      load = (image, slide) => {
        image.src = "data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' id='s" + slide + "'/>";
        return new Promise((resolve) => { image.onload = resolve; });
      };`,
    body: `<div style="height: 300px">Heading</div><div id="banner"></div>`,
  });
  // `cost` counts from the page's time origin, so the time that had passed before the clock was
  // stepped is taken off at the end.
  const start = await page.evaluate<number>("performance.now()");
  await page.clock.runFor(2000);
  await page.evaluate(`banner.innerHTML = "<img width=300 height=200>"`);
  await page.clock.runFor(1000);
  // The banner is filled at 2000 ms and the slides change at 3000, 4000 and so on. A detector that
  // took each slide for progress would report a time near the last one, at 10,000 ms.
  for (let slide = 1; slide <= 8; slide++) {
    await page.evaluate(`(async (slide) => { ${showSlide} })(${slide})`);
    await page.clock.runFor(1000);
  }
  // Without a result the empty object makes the check of `endType` fail with a clear message,
  // where destructuring undefined would throw.
  const { endType, cost } = await page.evaluate<{ endType: string; cost: number }>("window.result || {}");
  expect(endType).toBe(expected.endType);
  // By the paused clock, to the nearest step.
  expect(Math.round((cost - start) / 1000) * 1000).toBe(expected.doneAtMs);
});

// The detector's frames refer to elements, so a frame kept too long would hold the removed cards.
// Waiting for more than four elements makes sure that cards were recorded at all. The mark is
// there for INTERACT mode, whose page view would otherwise wait for it.
test.each(["NORMAL", "INTERACT"])("in %s mode the page's elements aren't kept in memory", async (mode) => {
  const page = await open({
    config: { p_sampling: 1, mode },
    before: "Math.random = () => 0.5;",
    body: `<style>div, img { width: 300px; height: 100px }</style><img id="logo" src="/logo.png"><main></main>
      <script>document.querySelector("main").innerHTML = "<div>A card</div>".repeat(20)</script>`,
  });
  await page.waitForFunction("_FWLZ_FSP.getFrames().some(({ elements }) => elements.length > 4)");
  await page.evaluate(`{
    _FWLZ_FSP.forceStop();
    Faultline2.markPerformance("fsp_canvas", 1);
    cards = [...document.querySelectorAll("main div")].map((card) => new WeakRef(card));
    document.querySelector("main").remove();
  }`);
  await received(1);
  const session = await page.context().newCDPSession(page);
  // Collection is asked for again on each try, because an object may outlive one pass, for
  // instance while a `WeakRef` has just been read.
  await eventually(async () => {
    await session.send("HeapProfiler.collectGarbage");
    return page.evaluate("cards.filter((card) => card.deref()).length");
  }).toBe(0);
});

// One secret is put in many places: the query, an encoded address within it, the hash, headers,
// request data, an error's text and a `msg` that becomes text through `toString`. Masking has to
// happen after such values were turned into text.
test("credentials reach no record", async () => {
  const page = await open({
    url: "http://www.vendaro.com/bare?token=hush7&a=1&next=%2Fback%3Fst%3Dhush7#access_token=hush7",
    config: { p_sampling: 1 },
    before: "Math.random = () => 0;",
    body: `<script>
      const headers = { Authorization: "Bearer hush7", Accept: "*/*" };
      const config = { url: "/api?ticket=hush7", headers, data: '{"password":"hush7"}', auth: { username: "an", password: "hush7" } };
      setTimeout(() => Promise.reject(Object.assign(new Error("401"), { config, toJSON: () => ({ config }) })));
      setTimeout(() => { throw new Error("No page for " + location.href) });
    </script>`,
  });
  await page.evaluate(`{
    Faultline2.push({ msg: { toString: () => "of hush7".replace("of ", "/?sid=") }, code: 404, user_token: "hush7" });
    Faultline2.reportAnalysis({ code: "a", c1: location.href });
    _FWLZ_FSP.forceStop();
    dispatchEvent(new Event("pagehide"));
  }`);
  const records = await waitForRecords({ host: collector }, 6);
  const texts = records.map(({ body }) => beaconQuery(body));
  // Values can be encoded twice. Turning %25 into % first undoes one layer, so `%253D` becomes
  // `%3D` and then "=".
  for (const text of texts) expect(decodeURIComponent(text.replace(/%25/g, "%"))).not.toContain("hush7");
  const fields = texts.map(parseQuery);
  // Names stay and values go, even in the address nested in `next`, so a record still shows which
  // parameters the page had.
  expect(fields.find(({ code }) => code === "404")).toMatchObject({
    msg: "/?sid=",
    user_token: "",
    origin_url: "http://www.vendaro.com/bare?token=&a=1&next=%2Fback%3Fst%3D#access_token=",
  });
  expect(fields.find(({ message }) => message)!.message).toContain(
    '"headers":{"Authorization":"","Accept":"*/*"}',
  );
});

test("the page view is sent when the visitor leaves early", async () => {
  const page = await open({
    config: { p_sampling: 1 },
    before: "Math.random = () => 0.5;",
    body: "<p>Text</p>",
  });
  // This record is pushed while the page is being left, when a delay of 10 ms might be too long.
  // It may arrive before or after the page view, so both are looked up by `msg`.
  await page.evaluate(`addEventListener("beforeunload", () => Faultline2.push({ msg: "last words" }))`);
  await page.goto("about:blank");
  const records = (await received(2)).map(parseQuery);
  const view = records.find(({ msg }) => msg === "__PV");
  expect(records.some(({ msg }) => msg === "last words")).toBe(true);
  expect(parseQuery(view!.stack!).sfspEndType).toBe("1");
});

// Steps run in order: a number moves the clock by that many milliseconds, "none" demands that
// nothing was sent so far, and other text is run in the page. The odd 10 ms are the delay of a
// pushed record: 2000 + 1010 is three seconds plus 10, and 19,000 + 1010 is twenty seconds plus
// 10. The case that fires `pagehide` needs no such step. A mark of 2500.7 is reported as 2500.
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
    "that is prerendered: three seconds after it was shown",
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
    "with a mark of its own that is left before: at once, with the result that waits",
    {
      config: { mode: "INTERACT" },
      steps: ["_FWLZ_FSP.forceStop()", 2000, "none", "dispatchEvent(new Event('pagehide'))"],
      hasResult: true,
      stack: {},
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
  const page = await open({
    clock: "paused",
    config: { ...config, p_sampling: 1 },
    before: `${stubBeacons} Math.random = () => 0.5;`,
  });
  for (const step of steps) {
    if (step === "none") expect(await takeBeacons(page)).toEqual([]);
    else if (typeof step === "number") await page.clock.runFor(step);
    else await page.evaluate(step);
  }
  const [record] = await takeBeacons(page);
  expect(record!.msg).toBe("__PV");
  // These two fields are present just when the detector has delivered a result, so they tell a
  // page view with one from a page view without.
  for (const name of ["profileIndex", "__cls__"]) expect(name in record!).toBe(hasResult);
  expect(parseQuery(record!.stack ?? "")).toMatchObject(stack);
});

// The method reveals the way taken: POST for the error reporter's beacon, GET for the page logger.
// With both scripts on the page, the error reporter is preferred.
test.each([
  ["the error reporter", ["faultline2", "tallyx"], "POST"],
  ["the page logger", ["tallyx"], "GET"],
])("the universal reporter's module sends through %s", async (_, scripts, method) => {
  const id = "@orvq/universal-tracker@3/index";
  const page = await open({ scripts, modules: [id] });
  // The module relies on a script that loads separately, so the report waits until `tallyx` can
  // send.
  await page.waitForFunction("window.tallyx?.send");
  await page.evaluate(`modules["${id}"].reportError(new TypeError("a&b"), "Banner", "E1")`);
  const url = "http://www.vendaro.com/bare/banner/vyxa_error";
  expect(await waitForRecords({ path: "/faultline.3" })).toMatchObject([
    { method, entries: [{ url, message: "a&b", version: "vyzq-tracker/3.0.7", reverse1: "E1" }] },
  ]);
});

test("the example page shows what was broken and what arrived", async () => {
  const page = await openPage("http://www.vendaro.com/monitored");
  for (const trouble of ["error", "rejection", "text"]) await page.click(`[data-trouble=${trouble}]`);
  const rows = page.locator("#records summary");
  // Records arrive some time after the clicks and in no fixed order, hence the repeated reading
  // and `arrayContaining`. The fourth text needs no click: the page queued it before the script
  // had loaded.
  await eventually(() => rows.allTextContents()).toEqual(
    expect.arrayContaining([
      expect.stringContaining("The cart has no goods"),
      expect.stringContaining("The coupon service said no"),
      expect.stringContaining("Just a text, thrown as it is"),
      expect.stringContaining("Reported before the reporter had arrived"),
    ]),
  );
});
