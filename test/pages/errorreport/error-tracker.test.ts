/*
 * Runs a page's error tracker and its plugins in bare browser pages and checks the records that
 * come out. A test passes options and steps as script text, then looks from one of two sides: at
 * what the development server received, or at what the page itself gathered through the
 * `beforeLog` or `fetchCallBack` option. Faults and routes are set on the shared `marketplace`
 * before the request that should meet them. The last groups turn to the API plugin, the
 * performance plugin and a bootstrap script that picks the pid from its own URL.
 */
import { runInNewContext } from "node:vm";
import type { Page } from "playwright";
import { describe, expect, test } from "vitest";
import { json, text } from "../../../devserver/server/api.ts";
import { parseQuery } from "../../../src/shared/urls/query.ts";
import { type BarePage, eventually, openMarketplace, type PageOptions } from "../../support/index.ts";

const { marketplace, openBarePage, waitForRecords } = openMarketplace();

const plugins = ["tracker-interface-plugin", "tracker-performance-plugin"];
const builds = { "4.3.3": "tracker", "4.0.0": "tracker-4.0.0" };

/** A bare page with an installed `tracker`. `options` is script, for the functions among them. */
function open(
  options = "",
  {
    build = "4.3.3",
    body = "",
    ...page
  }: { build?: keyof typeof builds; body?: string } & BarePage & PageOptions = {},
) {
  // The order matters: the plugins load before the body, whose options name their globals, and a
  // test's own body follows the installation, so that its errors are caught. `options` comes after
  // `pid`, so `pid: ""` there replaces "shop". `...page` is last, so `scripts` from a test replace
  // the whole list.
  return openBarePage({
    scripts: [builds[build], ...plugins],
    body: `<script>tracker = Tracker({ pid: "shop", ${options} }).install()</script>${body}`,
    ...page,
  });
}

/** An option that collects accepted records in the page; they are sent as well. */
const collect = "beforeLog: (record) => void (window.accepted ||= []).push({ ...record })";
/**
 * Values keep their types here: `type` is the number 12 where `received` gives the string "12".
 * Without an accepted record the list is empty.
 */
const accepted = (page: Page) => page.evaluate<Record<string, unknown>[]>("window.accepted || []");
const received = async (count = 1, path = "/fsp.1.1") =>
  (await waitForRecords({ path }, count)).map(({ entries }) => entries[0]!);

describe.each(["4.3.3", "4.0.0"] as const)("build %s", (build) => {
  const isNewer = build === "4.3.3";

  test("sends a record by beacon: sorted, whole and encoded twice", async () => {
    const page = await open(`uidResolver: () => "u1", ignoredQueries: ["key"]`, {
      build,
      url: "http://www.vendaro.com/bare?z=1+2&key=k&b&a=%&z=3#top",
      before: `tallyx = { spm_ab: ["a1", "b2"] }`,
    });
    await page.mouse.click(200, 30);
    // Each of the 600 characters takes 15 once encoded twice, 9,000 in all, and none may be lost.
    // `c1: 0` is sent, `c2: null` is left out.
    await page.evaluate(`tracker.log("a&b " + "商".repeat(600), { code: 11, c1: 0, c2: null })`);
    const [record] = await waitForRecords({ path: "/fsp.1.1" });
    expect(record!.body).toMatch(
      /^{"gmkey":"OTHER","gokey":"c1=0&delay=[\d.]+&hash=%2523top&last_pos=5%252C30&msg=a%2526b%2520.*","logtype":"2"}$/,
    );
    expect(Object.keys(parseQuery(JSON.parse(record!.body).gokey)).join(" ")).toBe(
      "c1 delay hash last_pos msg page patch_ver pid query raw_ua referrer rel scr spm_a spm_b title tracker_ver type ua uid",
    );
    // From `z=1+2&key=k&b&a=%&z=3` the ignored `key` and the empty `b` are gone, the names are
    // sorted, the two values of `z` are joined as "1 2,3", and the lone `%` doesn't break the
    // decoding.
    expect(record!.entries).toMatchObject([
      {
        msg: `a&b ${"商".repeat(600)}`,
        type: "11",
        query: "a=%25&z=1%202%2C3",
        spm_b: "b2",
        uid: "u1",
        tracker_ver: build,
      },
    ]);
  });

  test("sends no credentials and no picture of the visitor's", async () => {
    const page = await open("", {
      build,
      url: "http://www.vendaro.com/bare?token=hush7&a=1&next=%2F%3Fcode%3Dhush7#id_token=hush7",
      before: `history.replaceState(0, "", location.href); Object.defineProperty(document, "referrer", { value: "/in?st=hush7&b=2" })`,
      body: `<img src="data:image/png;base64,hush7hush7"><img src="/none.png?sid=hush7">`,
    });
    // The `toString` hides the secret until the value becomes text, so a check of the given
    // strings alone would miss it.
    await page.evaluate(
      `tracker.log({ code: 11, msg: "GET " + location.href, c1: { toString: () => "pwd=hush7" }, loginToken: "hush7" })`,
    );
    const records = await received(3);
    for (const record of records) {
      // Names stay and values go. The address nested in `next` is cleaned by the same rule:
      // `/?code=hush7` keeps `/?code=`.
      expect(record).toMatchObject({
        query: "a=1&next=%2F%3Fcode%3D&token=",
        hash: "#id_token=",
        referrer: "/in?b=2&st=",
      });
      expect(JSON.stringify(record)).not.toContain("hush7");
    }
    // Within a message an address keeps its order, with `token` first, unlike the sorted `query`
    // field. A data address loses all that follows the comma.
    expect(records.map(({ msg }) => msg).sort()).toEqual([
      "GET http://www.vendaro.com/bare?token=&a=1&next=%2F%3Fcode%3D#id_token=",
      "data:image/png;base64, 获取失败",
      "http://www.vendaro.com/none.png?sid= 获取失败",
    ]);
  });

  test("leaves it to the page's own handler whether an error shows on the console", async () => {
    const page = await open("", { build, before: "onerror = (message) => message === 'known'" });
    // `dispatchEvent` returns false if a handler cancelled the event, as `onerror` does by
    // returning true. That keeps an error off the console, so the page's answer must survive the
    // tracker. With an event that isn't cancelable the result would be true in both cases.
    const isShown = (message: string) =>
      page.evaluate(`dispatchEvent(new ErrorEvent("error", { message: "${message}", cancelable: true }))`);
    expect([await isShown("known"), await isShown("new")]).toEqual([false, true]);
  });

  test("catches errors, rejections and failed resources, each once", async () => {
    const page = await open(collect, {
      build,
      before: "onerror = () => { window.handled = true; throw 1; }",
      body: `<script>function draw() { throw new Error("broken") } draw()</script>
        <script>for (let i = 0; i < 3000; i++) dispatchEvent(new ErrorEvent("error", { message: "SCRIPT ERROR." }))</script>
        <div id="top" class="a b"><link rel="stylesheet" href="/missing.css"></div>
        <script>Promise.reject("no message"); Promise.reject(new Error("refused"))</script>`,
    });
    // In the newer build the rejection with a bare string leaves no record; the older one sends a
    // fifth, with the message "undefined".
    await received(isNewer ? 4 : 5);
    const records = await accepted(page);
    expect(records.map(({ type, msg }) => `${type} ${msg}`).sort()).toEqual([
      "1 Script error",
      "1 Uncaught Error: broken",
      "1 refused",
      ...(isNewer ? [] : ["1 undefined"]),
      `4 ${isNewer ? "http://www.vendaro.com/missing.css" : ""} 获取失败`,
    ]);
    // The sort above worked on a copy, so the first record is still the first error, that of
    // `draw`. `#1#` stands for the page's address, which `c1` spells out, so the stack need not
    // repeat it.
    expect(records[0]).toMatchObject({
      c1: "http://www.vendaro.com/bare@#1#",
      c2: expect.stringMatching(/^ +at draw \(#1#:\d+:\d+\)\n +at #1#:\d+:\d+\n$/),
    });
    expect(records.find(({ type }) => type === 4)).toMatchObject({
      c1: "link",
      c2: "html > body > div#top.a.b > link",
    });
    expect(await page.evaluate("handled")).toBe(true);
  });

  test("sends through the native engine, which has no document, only in the newer build", async () => {
    const [code, plugin] = await marketplace.content.files([
      `${builds[build]}/${build}/${builds[build]}.js`,
      "tracker-interface-plugin/4.3.3/tracker-interface-plugin.js",
    ]);
    const urls: string[] = [];
    // This object is all that the script gets besides the language itself: with no `window` or
    // `document`, code that touches them unguarded throws. `fetch` answers 500 so that the plugin
    // has a failed call to record.
    const engine = {
      natyxFetch: { fetch: ({ url }: { url: string }) => urls.push(url) },
      fetch: async () => Response.json({}, { status: 500 }),
    };
    const options = "{ pid: 'shop', isNatyx: true, natyxFetch, plugins: [[interfaceTrackerPlugin]] }";
    runInNewContext(`${code}; ${plugin}; Tracker(${options}).install().log("a b"); fetch("/api")`, engine);
    const form = /^\/\/stat.orvqlog.com\/fsp.1.1\?delay=[\d.]+&msg=a%20b&patch_ver=-&pid=shop&/;
    const failedCall = /\?ajaxurl=%2Fapi&c1=GET&c2=500&/;
    await eventually(async () => urls).toEqual(
      isNewer ? [expect.stringMatching(form), expect.stringMatching(failedCall)] : [],
    );
  });

  test("runs plugins without a pid only in the newer build, the last one first", async () => {
    const page = await open("", { build, before: "ran = []" });
    await page.evaluate(
      `new Tracker({ global: false, plugins: [[(_, n) => ran.push(n), 1], [undefined], [(_, n) => ran.push(n), 2]] }).install()`,
    );
    expect(await page.evaluate("ran")).toEqual(isNewer ? [2, 1] : []);
  });
});

// Columns: name, options, steps, and the messages sent, in order. Both whitelists name what is not
// sent. A `/x/g` keeps its `lastIndex`, so after matching "x1" it would start at 1 and miss "x2"
// unless reset. The hook drops "x" by returning false, changes "y" by returning fields, and throws
// on "z", which is then sent as it was.
test.each([
  ["its own message", "", `tracker.log("x", { msg: "y" })`, ["y"]],
  [
    "a repeat after reinstalling",
    "",
    `tracker.log("x"); tracker.log("x"); tracker.uninstall().install().log("x")`,
    ["x", "x"],
  ],
  ["repeats on request", "oncePerSession: false", `tracker.log("x"); tracker.log("x")`, ["x", "x"]],
  [
    "rates",
    "sampleRate: 0.4",
    `tracker.log("x"); tracker.log({ code: 11, msg: "y" }); tracker.log({ code: 11, sampleRate: 0 })`,
    ["y"],
  ],
  ["a rate of 0", "sampleRate: 0", `tracker.log("x")`, ["x"]],
  [
    "filters",
    "msgWhiteList: /x/g, urlWhitelist: /admin/",
    `for (const msg of ["x1", "x2", "y"]) tracker.log(msg); tracker.log("z", { page: "/admin" })`,
    ["y"],
  ],
  [
    "a hook",
    `beforeLog: ({ msg }) => msg === "z" ? z.z : msg !== "x" && { msg: "new" }`,
    `for (const msg of "xyz") tracker.log(msg)`,
    ["new", "z"],
  ],
  [
    "errors",
    "",
    `tracker.logError(new Error("x"), { c1: "a" }); tracker.captureException(new Error("y")); tracker.logError("z")`,
    ["Error: y", "z"],
  ],
  ["opaque errors", "ignoreScriptError: true", `onerror("Script error."); onerror("x")`, ["x"]],
  ["a pid that comes later", `pid: ""`, `tracker.log("x"); tracker.config("shop").log("x")`, ["x"]],
])("what is sent: %s", async (_, options, steps, messages) => {
  // Options end up behind `pid: "shop",`, so a comma is added only if there are some. With
  // `Math.random` fixed at 0.5, a rate of 0.4 drops the plain "x" but lets "y" with code 11 pass.
  // The option `sampleRate: 0` doesn't silence the tracker.
  const page = await open(`${options}${options && ","} fetchCallBack: (url) => urls.push(url)`, {
    before: "urls = []; Math.random = () => 0.5",
  });
  await page.evaluate(`void function () { ${steps} }()`);
  const urls = await page.evaluate<string[]>("urls");
  expect(urls.map((url) => parseQuery(url.split("?")[1]!).msg)).toEqual(messages);
});

test.each([
  ["errors", 'onerror("no. " + i)'],
  ["failed resources", 'Object.assign(logo, { href: "/" + i }).dispatchEvent(new Event("error"))'],
])("of a storm of different %s 50 are sent, and then two a second", async (_, fail) => {
  // With the clock paused, time passes only through `runFor`, so the loop's 5,000 failures all
  // fall in one instant.
  const page = await open("fetchCallBack: () => sent++", {
    clock: "paused",
    before: "sent = 0",
    body: "<link id=logo>",
  });
  expect(await page.evaluate(`for (let i = 0; i < 5000; i++) ${fail}; sent`)).toBe(50);
  await page.clock.runFor(1001);
  expect(await page.evaluate(`onerror("later"); sent`)).toBe(51);
  await page.evaluate(`{ let i = 0; void setInterval(() => onerror("again " + i++), 20); }`);
  await page.clock.runFor(10_000);
  // 500 errors in ten seconds, at two a second, let about 20 more through: 51 + 20 = 71. The
  // tolerance allows for where the ticks fall.
  expect(Math.abs((await page.evaluate<number>("sent")) - 71)).toBeLessThan(3);
});

test("what the page logs itself takes no room from its errors", async () => {
  const page = await open("fetchCallBack: () => sent++", { before: "sent = 0" });
  expect(
    await page.evaluate(`for (let i = 0; i < 100; i++) tracker.log("step " + i); onerror("broken"); sent`),
  ).toBe(101);
});

test("records wait for the required fields, which another instance may have set up", async () => {
  const page = await open(`requiredFields: ["uid"]`);
  // `second` is given neither a pid nor required fields, yet its record waits for `uid` and
  // carries "shop": the two instances share their settings.
  await page.evaluate(`second = new Tracker(); second.log("held"); void second.config({ uid: "u1" })`);
  expect(await received()).toMatchObject([{ msg: "held", uid: "u1", pid: "shop" }]);
});

test.each([
  ["switched off", "useSendBeacon: false", ""],
  ["broken", "", "navigator.sendBeacon = () => { throw new Error('no') }"],
])("with beacons %s a value is cut, even through an emoji", async (_, options, before) => {
  const page = await open(options, { before });
  // An emoji takes two UTF-16 units. The leading "-" shifts them by one, so a cut at 512 units
  // leaves 1 + 255 × 2 = 511 and half an emoji. `encodeURIComponent` would throw on such a half,
  // so it has to become U+FFFD first.
  await page.evaluate(`tracker.log("-" + "😀".repeat(300))`);
  const [record] = await waitForRecords({ path: "/fsp.1.1", method: "GET" });
  expect(record!.entries[0]!.msg).toBe(`-${"😀".repeat(255)}\uFFFD`);
});

test("the hot patch runs only as the pinned file", async () => {
  const page = await open("hotPatch: true");
  await page.evaluate(`tracker.log("x")`);
  expect(await received()).toMatchObject([{ patch_ver: "1.0.0" }]);
  // The record above proves that the real patch runs. After the reload a different body comes from
  // the same path, and neither it nor the patch may leave a trace.
  marketplace.faults.set("/tracker-patch/", { response: { body: "window.isHijacked = true" } });
  await page.reload();
  expect(await page.evaluate("[window.isHijacked, tracker.PATCH_VERSION]")).toEqual([undefined, undefined]);
});

test.each([
  ["faultline2", "tracker"],
  ["tracker", "faultline2"],
])("%s and then %s both have the error; a collector that hangs harms nothing", async (...scripts) => {
  // As this collector never answers, the tracker's record is read in the page, and that of the
  // other script on the server. Both orders are tried, since each script has to leave the other
  // its errors.
  marketplace.faults.set("/fsp.1.1", { silent: "hang" });
  const page = await open(collect, {
    scripts,
    before: "g_config = { faultline2: { p_sampling: 1e9 } }",
    body: "<script>throw new Error('twice')</script>",
  });
  expect(await received(1, "/faultline.3")).toMatchObject([{ msg: "Uncaught Error: twice" }]);
  expect(await accepted(page)).toMatchObject([{ msg: "Uncaught Error: twice" }]);
  expect(page.errors).toEqual(["twice"]);
});

/** `/api/<status>/<anything>` responds with that status, and with the body that the query names. */
function serveApi() {
  marketplace.addRoute({
    host: "www.vendaro.com",
    path: "/api/:status/:name",
    handle: ({ params, url }) => text(url.searchParams.get("says") ?? "", { status: Number(params.status) }),
  });
}

describe("the API plugin", () => {
  // Both helpers go through the plugin although they are defined before it: `get` looks `fetch` up
  // at each call, and `xhr` finishes only if the page's own `onreadystatechange` is still called.
  const helpers = `
    xhr = (method, url, body) => new Promise((done) => {
      const request = new XMLHttpRequest();
      request.open(method, url);
      request.onreadystatechange = () => request.readyState === 4 && done(request.responseText);
      request.send(body);
    });
    get = (url, options) => fetch(url, options).then((response) => response.text());`;
  const openWatched = (options = "{}", before = "") => {
    serveApi();
    return open(`${collect}, plugins: [[interfaceTrackerPlugin, ${options}]]`, { before: helpers + before });
  };

  test("records failed calls without their secrets, and the page gets its responses", async () => {
    const page = await openWatched(`{ evaluate: (body) => JSON.parse(body).failure }`);
    const failure = `{"failure":{"errCode":"E1","traceId":"t","msg":"m"}}`;
    // Six calls make four records: a 204 is recorded from `XMLHttpRequest` but not from `fetch`,
    // and a 200 only if `evaluate` finds a failure. On the body "ok" `JSON.parse` throws, which
    // must not reach the page.
    const responses = await page.evaluate(`(async () => [
      await xhr("GET", "/api/200/fine?says=ok"),
      await get("/api/204/fine"),
      await xhr("get", "/api/204/empty?a=1&token=t0"),
      await xhr("POST", "/api/401/sign-in?says=" + encodeURIComponent('{"token":"t0"}'), "user=an&password=p0"),
      await get("/api/200/refused?says=" + encodeURIComponent('${failure}'), { method: "post", body: '{"pwd":"p0"}' }),
      (await get("/api/500/long?says=" + "x".repeat(2049), { method: "PUT", body: "b" })).length,
    ])()`);
    expect(responses).toEqual(["ok", "", "", '{"token":"t0"}', failure, 2049]);
    await received(4);
    expect(await accepted(page)).toMatchObject([
      { type: 2, ajaxurl: "/api/204/empty", params: "a=1&token=", c1: "get", c2: 204 },
      { ajaxurl: "/api/401/sign-in", params: '"user=an&password="', c3: '{"token":""}' },
      { params: JSON.stringify('{"pwd":""}'), c1: "POST", c2: 200, c4: "E1", c5: "t", msg: "m" },
      { c2: 500, c3: "[too large]" },
    ]);
  });

  test("records each call by its own address", async () => {
    const page = await openWatched();
    const paths = ["auth/getUserInfoV2", "auth/bindMobileV2", "session/3f2504e04f89", "session/11d39a0c0305"];
    marketplace.addRoute({
      host: "www.vendaro.com",
      path: "/own/*",
      handle: () => text("", { status: 500 }),
    });
    // The paths of a pair differ only in their last part, so shortening them to a common form
    // would make them look like repeats. The calls run side by side, so the records are sorted
    // before comparing.
    await page.evaluate(
      `Promise.all(${JSON.stringify(paths)}.map((path) => get("/own/" + path + "?token=t0")))`,
    );
    await received(paths.length);
    const records = await accepted(page);
    expect(records.map(({ ajaxurl }) => ajaxurl).sort()).toEqual(paths.map((path) => `/own/${path}`).sort());
  });

  // The stream gives one byte and stays open; `window.stream` lets a test break it off later.
  const streaming = `fetch = async () => new Response(
    new ReadableStream({ start: (stream) => (window.stream = stream).enqueue(new Uint8Array([7])) }));`;
  const firstByte = `fetch("/feed").then(({ body }) => body.getReader().read()).then(({ value }) => value[0])`;

  test("hands on a stream at once, and records one that breaks off or never ends", async () => {
    const page = await openWatched("{ fullSample: true }", streaming);
    await page.clock.install();
    expect(await page.evaluate(firstByte)).toBe(7);
    // The first stream fails; the second stays open until the plugin gives up waiting, within the
    // 10 seconds, and records "[too large]" in place of the body. `fullSample` has the call
    // recorded despite its status of 200.
    await page.evaluate(`stream.error(new Error("cut"))`);
    expect(await page.evaluate(firstByte)).toBe(7);
    await page.clock.runFor(10_000);
    await eventually(() => accepted(page)).toMatchObject([
      { type: 12, msg: "Error: cut", c5: "/feed" },
      { type: 2, ajaxurl: "/feed", c2: 200, c3: "[too large]" },
    ]);
  });

  test("makes no copy of a response that it has no use for", async () => {
    const page = await openWatched(
      "{}",
      `${streaming} Response.prototype.clone = () => { window.isCopied = true };`,
    );
    expect(await page.evaluate(firstByte)).toBe(7);
    expect(await page.evaluate("window.isCopied")).toBeUndefined();
  });

  test("reports its own failure to its own project, and a failed fetch nowhere", async () => {
    const page = await openWatched();
    marketplace.faults.set("/api/200/cut", { silent: "drop" });
    expect(await page.evaluate(`get("/api/200/cut").catch(({ name }) => name)`)).toBe("TypeError");
    // The plugin fails on a `Request` object in place of an address, yet the page still gets "ok".
    // The record goes to the pid "fsp" and names the page's pid in `c4`.
    expect(await page.evaluate(`get(new Request("/api/200/a?says=ok&secret=s0"))`)).toBe("ok");
    expect(await received()).toMatchObject([
      { type: "12", pid: "fsp", c4: "shop", c5: "http://www.vendaro.com/api/200/a?says=ok&secret=" },
    ]);
  });
});

describe("the performance plugin", () => {
  const timed = `${collect}, debug: true, plugins: [[performanceTrackerPlugin, { sampleRate: 1, isCalEntry: true }]]`;

  test("sends the page's timings when it is left", async () => {
    serveApi();
    const page = await open(timed, { body: `<img src="/api/200/empty">` });
    // Leaving is what sends the timings, so they are read on the server; the page's own list goes
    // with the page.
    await page.goto("about:blank");
    const [record] = await received(1, "/fsp.1.3");
    expect(record).toMatchObject({ type: "3", redirectTime: "0", page: "http://www.vendaro.com/bare" });
    expect(Number(record!.totalTime)).toBe(Number(record!.readyStart) + Number(record!.loadTime));
    expect(JSON.parse(String(record!.entry))["http://www.vendaro.com/api/200/empty"]).toMatchObject({
      size: 0,
      type: "img",
    });
  });

  test("drops timings of which one is too long", async () => {
    const page = await open(timed);
    // The native object has its values behind getters on its prototype, which a spread would not
    // copy, hence `toJSON`. The `beforeunload` is only dispatched, so the page stays and can be
    // asked.
    await page.evaluate(`{
      const timing = performance.timing.toJSON();
      Object.defineProperty(performance, "timing", { value: { ...timing, loadEventEnd: timing.fetchStart + 60000 } });
      dispatchEvent(new Event("beforeunload"));
    }`);
    expect(await accepted(page)).toEqual([]);
    expect(page.logs).toContain("[Tracker Debug] 数据loadTime没有被采集到，本条日志作废");
  });
});

describe("the consoles' bootstrap", () => {
  const id = "0123456789abcdef01234567";
  const openConsole = (bootstrap: string, cookies = {}) =>
    openBarePage({
      url: `http://www.vendaro.com/platform/${id}/reports/app_version/9.1.2`,
      before: "Math.random = () => 0",
      scripts: ["tracker", ...plugins],
      body: `<script src="${bootstrap}"></script>`,
      cookies,
    });

  test("judges calls and rewrites pages by the pid in its own URL", async () => {
    marketplace.addRoute({
      host: "www.vendaro.com",
      path: "/apps",
      handle: () => json({ code: 500, traceId: "t" }),
    });
    // "100%" isn't valid percent encoding, and `decodeURIComponent` throws on it; as a uid it must
    // arrive unchanged.
    const page = await openConsole("//s.statlynx.com/tracker/trevik.js?pid=kelvapp&v=1", {
      stlqplus_uc_loginid: "100%",
    });
    await page.evaluate(`void fetch("/apps")`);
    expect(await received()).toMatchObject([
      { pid: "kelvapp", uid: "100%", c4: "-1", c5: "t", msg: "接口出错(Trevik)" },
    ]);
    await page.goto("about:blank");
    expect(await received(1, "/fsp.1.3")).toMatchObject([
      { page: "http://www.vendaro.com/platform/$pid/reports/app_version/$version" },
    ]);
  });

  // With `pid` behind another parameter the tracker ends up with "statlynx". A native function
  // shows "[native code]" as its text, so a `fetch` without "native" in it has been wrapped.
  test.each([
    ["?v=1&pid=kelvapp", "statlynx", true],
    ["?pid=stlqsite", "stlqsite", false],
  ])("with %s the pid is %s", async (query, pid, watchesCalls) => {
    const page = await openConsole(`//g.orvqcdn.com/stlq-f2e/cdn-res/tracker/trevik.js${query}`);
    await eventually(() =>
      page.evaluate("[tracker.pid, tracker.uidResolver(), !/native/.test(fetch)]"),
    ).toEqual([pid, "Unknow(Trevik)", watchesCalls]);
  });
});
