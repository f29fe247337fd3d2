/*
 * Opens pages that run the experience SDK in a browser and checks the entries that arrive at a
 * marketplace whose routes, faults and records the tests control. A test sets its routes and
 * faults before it opens the page, acts through gestures or scripts evaluated there, and then
 * waits, because delivery is asynchronous. `received` polls until a type has the expected number
 * of entries, while `entries` reads what is there at that moment, so a check for absence has to
 * follow the arrival of something later. The later tests turn to neighbours of the SDK: routes of
 * an application, exposure of elements, and the storage frame shared between hosts.
 */
import { expect, test } from "vitest";
import { json, text } from "../../../devserver/server/api.ts";
import { experiencePath } from "../../../devserver/services/page-logs/experience-entries.ts";
import { storageFramePath } from "../../../src/shared/settings/experience-sdk.ts";
import {
  type BarePage,
  eventually,
  inTime,
  openMarketplace,
  type PageOptions,
  setHidden,
} from "../../support/index.ts";

const { marketplace, openBarePage, gotoBarePage, waitForRecords } = openMarketplace();
const bundle = "@orvq/rerad-logger/index";
const storageClient = "@orvq/vuz-xdomain-storage/index";
/**
 * The first meta tag makes the SDK send: the development test replaces this head with an empty
 * one, and its entries are then only printed. The second gives the first part of the spm that
 * later tests expect, as in `a1.long.0.0`.
 */
const production = '<meta name="vuz-config" content="env=prod"><meta name="data-spm" content="a1">';

/** A page in production with the SDK, and after it the page logger that carries its records. */
const open = ({ scripts = [], ...page }: BarePage & PageOptions = {}) =>
  openBarePage({ head: production, scripts: ["rerad-logger", "tallyx", ...scripts], ...page });

/**
 * One record can carry several entries, so they are flattened before the type is compared. This is
 * a snapshot and does not wait; an empty result proves something only once the page has had its
 * chance to send.
 */
const entries = (type: string) =>
  marketplace.records
    .find({ path: experiencePath })
    .flatMap((record) => record.entries)
    .filter((entry) => entry.type === type);

/**
 * The length must match exactly, so a surplus entry fails the test as a missing one does. Reading
 * takes nothing away: the count includes entries that earlier calls have already returned, unless
 * the records were cleared in between.
 */
async function received(type: string, count = 1) {
  await eventually(() => entries(type)).toHaveLength(count);
  return entries(type);
}

test("what a visitor sees and suffers arrives as entries", async () => {
  // The `note` holds `&` and `|`, characters that could be taken for separators, and must come
  // back whole in the "pv" entry. The click handler keeps the thread busy for 120 ms, well over
  // the 50 ms from which browsers report a long task. Its throwing line has to stay last, since
  // nothing after it would run.
  const page = await open({
    device: "android",
    before: "VUZ_CONFIG = { plugin_perf_enableUserTimingObserve: true, note: 'a&b|c' }",
    body: `<main id="app"><h1 elementtiming="title">Hello</h1><img src="/missing.png"><button class="slow">Go</button></main>
      <script>document.querySelector("button").onclick = () => {
        for (const end = performance.now() + 120; performance.now() < end; );
        performance.mark("done");
        Promise.reject({ code: 7 });
        null.broken;
      };</script>`,
  });
  expect(await received("pv")).toMatchObject([
    { p1: "false", p2: "", sdk_version: "1.0.26", is_top: "true", nav_t: "0", note: "a&b|c" },
  ]);
  expect(await received("perf")).toMatchObject([{ loadEventEnd: expect.stringMatching(/^\d+\.\d\d$/) }]);
  expect(await received("elementtiming")).toMatchObject([{ p2: "title", p5: "H1" }]);
  // The page names the image by a path; the entry holds the address resolved against the page's
  // host.
  expect(await received("resource_error")).toMatchObject([
    { p1: "http://www.vendaro.com/missing.png", p2: "img" },
  ]);
  await page.tap("button");
  // The path starts at the nearest element with an id, not at the document's root, so it survives
  // changes further up.
  expect(await received("autolog")).toMatchObject([
    { feature: "button", text: "Go", xpath: '//*[@id="app"]/button' },
  ]);
  // The order is part of the check. The rejection is made first in the handler, but browsers
  // announce unhandled rejections after the running script and its microtasks, whereas the thrown
  // TypeError is reported at once.
  expect(await received("js_error", 2)).toMatchObject([
    {
      error_type: "TypeError",
      url: "http://www.vendaro.com/bare",
      stack: expect.stringContaining("/bare:"),
      error_code: "",
    },
    { error_type: "PromiseRejectionEvent", message: '{"code":7}' },
  ]);
  expect(await received("usertiming")).toMatchObject([{ p3: "mark", p4: "done" }]);
  // Loading the page may cause long tasks of its own, so the list is searched for the click's task
  // instead of being compared as a whole.
  await eventually(() => entries("longtask").map(({ xpath }) => xpath)).toContain("#app .slow");
  // The largest paint can still change while the page is visible. Its entry must therefore be
  // absent here and come once the page is hidden, which is why this check stands before
  // `setHidden`.
  expect(entries("paint")).toEqual([]);
  await setHidden(page);
  expect(await received("paint")).toMatchObject([{ p2: expect.any(String), p4: "H1" }]);
  await page.evaluate("dispatchEvent(new Event('beforeunload'))");
  await received("leave");
});

test("what goes into the app's own log is no call of the page's: otherwise each entry would bring the next", async () => {
  const page = await open({ app: "app", body: "<button>Go</button>" });
  await page.click("button");
  const logged = () => JSON.stringify(marketplace.records.find({ path: /\/log\/page-logger$/ }));
  await eventually(logged).toContain("autolog");
  // `rtype` is a field of the entries for calls, as the test of calls below shows. Waiting for
  // "autolog" first makes sure that the app's log has been written to; had that call been logged
  // as well, the field would turn up here.
  expect(logged()).not.toContain("rtype");
});

test("of a storm of different errors and failed images the first are logged", async () => {
  // The messages run from "no. 0" to "no. 2999" and the image sources differ too, so dropping
  // duplicates can't explain the small count. `Date.now` stands still during the loop, which keeps
  // a limit per span of time from opening again.
  const page = await open({ body: "<img id=logo>" });
  // On a busy machine the storm takes a while, in which there is room for more.
  await page.evaluate(`const { now } = Date, start = now();
    Date.now = () => start;
    for (let i = 0; i < 3000; i++) {
      dispatchEvent(new ErrorEvent("error", { message: "no. " + i }));
      Object.assign(logo, { src: "data:," + i }).dispatchEvent(new Event("error"));
    }
    // Its last source would fail by itself, too, when there is room again.
    logo.removeAttribute("src");
    Date.now = now;
    VUZ.log("after")`);
  // "after" is logged behind the storm and doesn't fall under the limit for errors. Once it is
  // here, the counts can be read.
  await received("after");
  // Of 3000 events of each kind 50 arrive, and the two kinds are limited separately: 100 entries
  // in total, not 50 shared.
  expect([entries("js_error").length, entries("resource_error").length]).toEqual([50, 50]);
});

// The second case stops `beforeunload` in the capture phase before other listeners hear it, so the
// entries must leave the page by some other event. "leave" is expected in both cases.
test.each([
  "",
  // Browsers of phones don't fire it.
  'addEventListener("beforeunload", (event) => event.stopImmediatePropagation(), true)',
])("the click that leaves the page arrives (%j)", async (before) => {
  const page = await open({ before, body: '<a href="/next">Next</a>' });
  // Waiting for "perf" lets the page finish loading, so the click isn't mixed up with the entries
  // of the start.
  await received("perf");
  await page.evaluate('VUZ.log("own", {}, { combo: false })');
  await page.click("a");
  expect(await received("autolog")).toMatchObject([{ text: "Next" }]);
  await received("leave");
  await received("own");
});

test("slow scrolls are logged, and summed up once when the page is hidden", async () => {
  const page = await open({
    before: `PerformanceObserver = class {
      static supportedEntryTypes = ["touchscrolllatency"];
      constructor(callback) { window.scrolled = (...ms) => callback({ getEntries: () => ms.map((duration) => ({ duration })) }); }
      observe() {}
    }`,
  });
  // 100 is not yet slow, 101 is. The slow one is logged at once as the second scroll, with
  // `scrollTimes` 2 and `latencyTimes` 1; the 5 then raises the number of scrolls in the summary
  // to 3.
  await page.evaluate("scrolled(100, 101, 5)");
  await setHidden(page);
  // Hiding the page again must not bring a second summary, which would make three "tsl" entries
  // instead of two.
  await setHidden(page);
  expect(await received("tsl", 2)).toMatchObject([
    { duration: "101", scrollTimes: "2", latencyTimes: "1" },
    { scrollTimes: "3", latencyTimes: "1" },
  ]);
});

test("calls are judged and logged without credentials, and the page gets what it asked for", async () => {
  const headers = { "x-aquilor-id": "t1" };
  marketplace.addRoute({
    host: "*",
    path: "/json/*",
    // The token from the query goes back in the response. The page must read it unchanged, while
    // the entry about the same call must not contain it. The header supplies the `trace_id` of the
    // entry.
    handle: ({ query }) => json({ ...query, token: "secret!" }, { headers }),
  });
  marketplace.addRoute({ host: "*", path: "/long", handle: () => text("x".repeat(40_000)) });
  // As JSON the list is over a million characters long, and `success: false` stands behind it. The
  // verdict therefore can't come from a response already cut to the 30,000 characters that an
  // entry keeps.
  const list = Array.from({ length: 200_000 }, (_, index) => index);
  marketplace.addRoute({ host: "*", path: "/refused", handle: () => json({ list, success: false }) });
  marketplace.addRoute({ host: "*", path: "/image", handle: () => text("", { type: "png" }) });
  marketplace.faults.set("/hang", { silent: "hang" });
  marketplace.faults.set("/drop", { silent: "drop" });
  const page = await open({
    scripts: ["gatx"],
    // The copy of a request's body comes after the response.
    before: `const { clone } = Request.prototype;
      const wait = (chunk, stream) => new Promise((resolve) => setTimeout(resolve, 300)).then(() => stream.enqueue(chunk));
      Request.prototype.clone = function () {
        const copy = clone.call(this);
        return Object.defineProperty(copy, "body", { value: copy.body.pipeThrough(new TransformStream({ transform: wait })) });
      };`,
  });
  // The value of `pwd` contains an `&`: blanking the joined text up to the next `&` would leave
  // the rest of the password behind, so the expected body is `pwd=&file=[object File]`. The
  // password sent by `fetch` is 350 characters long, and its field is emptied just the same.
  const texts = await page.evaluate(`(async () => {
    const xhr = (url, body, prepare, afterSend) => new Promise((resolve) => {
      const request = new XMLHttpRequest();
      request.open("post", url);
      prepare?.(request);
      request.onloadend = resolve;
      request.send(body);
      afterSend?.(request);
    });
    const form = new FormData();
    form.append("pwd", "a&secret!");
    form.append("file", new File([], "a"));
    await xhr("/json/xhr?code=SUCCESS&token=secret!", form, (request) => {
      request.setRequestHeader("Authorization", "secret!");
      request.setRequestHeader("X-Own", "1");
    });
    await xhr("/hang/abort", null, null, (request) => request.abort());
    await xhr("/hang/timeout", null, (request) => { request.timeout = 1; });
    await Promise.all([fetch("/a.png?x=1"), fetch("/long", { method: "HEAD" }), fetch("/image"), fetch("/refused")]);
    await lib.gatx.request({ api: "gatx.common.getTimestamp", v: "1.0", dataType: "json", data: { pwd: "secret!" } });
    return [
      await (await fetch(new Request("/json/fetch?code=200", { method: "PUT", body: JSON.stringify({ password: "secret!".repeat(50), a: 1 }) }))).text(),
      (await (await fetch("/long", { method: "POST" })).text()).length,
      await fetch("/drop").catch((error) => error.name),
    ];
  })()`);
  // What the page gets is untouched by the logging: the token is there, the text has its 40,000
  // characters although the entry holds 29,997 and three dots, and a dropped connection still
  // rejects with the browser's TypeError.
  expect(texts).toEqual(['{"code":"200","token":"secret!"}', 40_000, "TypeError"]);
  // Records arrive in any order.
  const callsByUrl = () => Object.fromEntries(entries("api").map((entry) => [entry.url, entry]));
  // The image file `/a.png` and the HEAD request bring no entry. The latter shares its address
  // with the POST to `/long` and would be hidden by this map, so the plain number of entries is
  // checked further down as well.
  await eventually(() => Object.keys(callsByUrl())).toHaveLength(9);
  await eventually(callsByUrl).toMatchObject({
    "/json/xhr": {
      rtype: "xhr",
      method: "POST",
      success: "false",
      code: "SUCCESS",
      trace_id: "t1",
      body: "pwd=&file=[object File]",
      headers: '{"X-Own":"1"}',
    },
    "/hang/abort": { status: "-2" },
    "/hang/timeout": { status: "-3" },
    "/image": { response: "[image/png]" },
    "/refused": { success: "false", status: "200" },
    "gatx.common.getTimestamp": {
      rtype: "gatx",
      success: "true",
      code: "SUCCESS",
      msg: "调用成功",
      status: "200",
      params: '{"pwd":""}',
    },
    "http://www.vendaro.com/json/fetch": {
      success: "true",
      body: '{"password":"","a":1}',
      params: "code=200",
    },
    "/long": { body: "/long", response: `${"x".repeat(29_997)}...` },
    "/drop": { status: "-1", success: "false", msg: "Failed to fetch" },
  });
  // The gateway is asked twice, first for a token.
  expect(entries("api")).toHaveLength(9);
  // Searching the whole text covers fields that aren't compared one by one, such as the
  // `Authorization` header, which is left out of `headers` while `X-Own` stays.
  expect(JSON.stringify(entries("api"))).not.toContain("secret!");

  // Without this the nine entries from before would still be counted below.
  marketplace.records.clear();
  // The parser of the page throws each time, yet the calls are still judged by their code: SUCCESS
  // is held back as a success and 500 is sent. The last check makes sure that the exception
  // doesn't surface in the page.
  await page.evaluate(`(async () => {
    VUZ.setConfig("plugin_api", { disable_send_on_success: true, parseResponse() { throw 1; } });
    for (const code of ["SUCCESS", 500]) await (await fetch("/json/a?code=" + code)).text();
  })()`);
  await eventually(() => entries("api")).toMatchObject([{ code: "500" }]);
  expect(page.errors).toEqual([]);
});

test("a slow page of the sample uploads its resource timings", async () => {
  // Timers of exactly 5000 ms are collected in `held` instead of started, so the test decides when
  // they fire; others run as usual. With a sampling of 1 and a threshold of 0 this page takes part
  // however fast it loads.
  const page = await open({
    before: `VUZ_CONFIG = { pid: "shop", plugin_perf_enableResourceTiming: true,
      plugin_perf_resourceTimingSampling: 1, plugin_perf_resourceTimingThreshhold: 0 };
      const wait = setTimeout;
      held = [];
      setTimeout = (callback, ms) => (ms === 5000 ? held.push(callback) : wait(callback, ms));
      performance.getEntries = () => [{ name: "/a?token=secret!" }];`,
  });
  const [perf] = await received("perf");
  await page.evaluate("for (const callback of held.splice(0)) callback()");
  const [upload] = await waitForRecords({ path: "/logstores/vuz-resourcetiming/track" });
  // The upload is tied to the page view by `pv_id`, which serves as its name. In the list
  // `/a?token=secret!` has become `/a?token=`, and only then is the JSON encoded for a URL.
  expect(upload?.entries).toEqual([
    { pid: "shop", name: perf?.pv_id, resource: encodeURIComponent('[{"name":"/a?token="}]') },
  ]);
});

// In the first case the route answers with `nickName` and `empId`, which become `username` and
// `uid`. In the second the request fails, and the entries must still be sent, just without a user.
test.each([
  { response: undefined, user: { uid: "7", username: "An" } },
  { response: { status: 500, body: "" }, user: {} },
])(
  "an application's routes are page views, which wait for the user ($user.uid)",
  async ({ response, user }) => {
    marketplace.addRoute({
      host: "*",
      path: "/user",
      handle: () => response ?? json({ data: { nickName: "An", empId: 7 } }),
    });
    // While the answer is held, the test can tell what waits for the user from what doesn't.
    const release = marketplace.faults.hold("/user");
    const page = await openBarePage({
      url: "http://www.vendaro.com/shop/orders/open",
      head: `${production}<meta name="statora-waiting" content="MAN">`,
      before: "VUZ_CONFIG = { plugin_pv: { autoPV: false } }",
      scripts: ["tallyx"],
      modules: [bundle],
    });
    // The page's path fits both items of `pageList`; the longer one must win, hence "long" in the
    // spm. The two events are made before the user is known.
    await page.evaluate(`logger = modules["${bundle}"];
    VUZ.setVUDPageConfig({ business: "b", platform: "p", project: "j", appCode: "shop", getUserInfoUrl: "/user",
      pageList: [{ "/orders": "short" }, { "/orders/open": "long" }] });
    logger.switchRoute({ meta: { title: "Orders", spmParams: { from: "menu" } } });
    for (const name of ["first", "second"]) logger.VUZPluginEvent(name);`);
    // This log doesn't wait for the user: its record arrives while `/user` is still held, whereas
    // the next check finds no "pv" entry yet.
    expect(await waitForRecords({ host: "log.orvqlog.com" })).toMatchObject([
      { entries: [{ "spm-cnt": expect.stringMatching(/^a1\.long\./), from: "menu" }] },
    ]);
    expect(entries("pv")).toEqual([]);
    // Both changes come while the first route's entries are still waiting. Those must keep the
    // values of their own moment: business, platform, project and title give `b-p-j-Orders`, not
    // "Help" and not "now".
    await page.evaluate(`logger.switchPage({ title: "Help", tab: 2 }); VUZ.setConfig("page_id", "now")`);
    release();
    expect(await received("event", 2)).toMatchObject([{ p1: "first", ...user }, { p1: "second" }]);
    const [first, second] = await received("pv", 2);
    expect([first, second]).toMatchObject([
      { page_id: "b-p-j-Orders", spm_b: "long", ...user },
      { page_id: "b-p-j-Help", tab: "2" },
    ]);
    expect(second?.pv_id).not.toBe(first?.pv_id);
    expect(await page.evaluate('VUZ.getConfig("page_id")')).toBe("now");
    // The spm is joined with `?` or, where there is a query already, with `&`. An address with two
    // question marks is returned as it came.
    expect(
      await page.evaluate(
        `g_SPM = undefined; ["/a", "/a?b=1", "/a?b?c"].map((url) => logger.getSPMUrl(url))`,
      ),
    ).toEqual(["/a?spm=a1.long.0.0", "/a?b=1&spm=a1.long.0.0", "/a?b?c"]);
  },
);

test("entries don't wait for ever for a user who never comes, and links get no spm before the page has one", async () => {
  // The hold is never released, so it takes the ten seconds of the page's clock below to free the
  // entry.
  marketplace.faults.hold("/user");
  const page = await open({ clock: "running" });
  await page.evaluate(
    `VUZ.setVUDPageConfig({ getUserInfoUrl: "/user" }); RERAD_LOGGER.VUZPluginEvent("first")`,
  );
  await page.clock.fastForward(10_000);
  expect(await received("event")).toMatchObject([{ p1: "first" }]);
  expect(await page.evaluate(`g_SPM = undefined; RERAD_LOGGER.getSPMUrl("/a")`)).toBe("/a");
});

test("modules and elements with a rule of their own are exposed", async () => {
  const page = await open({
    before: "VUZ_CONFIG = { uid: 7, page_id: 'home' }",
    body: `<div data-name="rerad-auto-exp">No module</div>
      <div data-name="rerad-auto-exp" data-v2="x" data-module="hero" data-other="1">Hero</div>
      <p data-kind="ad" data-item_id="5">Ad</p>`,
  });
  // The rule is registered twice; the second attempt is refused with the message checked at the
  // end, and "ads" is still logged once. The position in `props` decides the field: `itemId` is
  // second and becomes `c2`, read from `data-item_id`.
  await page.evaluate(`for (const _ of [1, 2])
    RERAD_LOGGER.addAutoExpConfig({ vudLogKey: "ads", tag: "p", filter: 'data-kind="ad"', props: ["none", "itemId"] })`);
  const [module] = await waitForRecords({ path: "/import.rerad-auto-exp-logger" });
  expect(module?.entries[0]?.gokey).toMatch(/^restaurant_id=7&v2=x&module=hero&page=home&/);
  // The two entries may arrive in either order, so they are sorted by `p1`; the path with its
  // leading slash comes before "ads".
  expect((await received("event", 2)).sort((a, b) => String(a.p1).localeCompare(String(b.p1)))).toMatchObject(
    [
      { p1: "/import.rerad-auto-exp-logger", p4: "EXP", c1: "home", c2: "hero", c4: "x" },
      { p1: "ads", c2: "5" },
    ],
  );
  await waitForRecords({ path: /rerad_logger_auto_exp/ });
  expect(page.logs.join()).toContain("p[data-kind=ad]曝光埋点filter已被注册，请更换filter");
});

test("in development entries are only printed, until debugging is switched on", async () => {
  const page = await open({ head: "" });
  await eventually(() => page.logs.join()).toContain("开发环境，不发送vuz数据日志 pv");
  // The switch is set after the page view was held back. It counts for what is logged from now on;
  // the check for "pv" below shows that nothing is sent belatedly.
  await page.evaluate(`localStorage.rerad_logger_debug = 1; VUZ.log("own")`);
  await received("own");
  expect(entries("pv")).toEqual([]);
  expect(page.logs.join()).toContain("测试环境上报了vuz数据日志 own");
});

test("clients share a frame, values and events; requests wait for a frame that comes late", async () => {
  const release = marketplace.faults.hold("xdomain-storage/1.0.0");
  const page = await openBarePage({ modules: [storageClient] });
  // These calls are made while the frame is held back, so they have to be kept and replayed in
  // order: "gone" must be set before it is removed to end up as null. The event reaches the other
  // client but not its sender, hence "b1" without "a1".
  await page.evaluate(`[a, b] = [1, 2].map(() => new modules["${storageClient}"].default());
    heard = [];
    a.addEventListener("ping", (data) => heard.push("a" + data));
    b.addEventListener("ping", (data) => heard.push("b" + data));
    a.dispatchEvent("ping", 1, true);
    a.setItem("kept", { n: 1 }); a.setItem("gone", 1, true); a.removeItem("gone", true);
    values = Promise.all([a.getItem("kept"), a.getItem("gone")]);
    // Not from the frame.
    postMessage(JSON.stringify({ __xdomain_message: true, type: 3, event: "ping", data: 2, key: "k" }), "*");`);
  release();
  expect(await page.evaluate("values")).toEqual([{ n: 1 }, null]);
  expect(await page.evaluate("heard")).toEqual(["b1"]);
  // The frame counts its clients and starts at 2. Destroying `a` leaves 1, destroying it again
  // changes nothing, and with `b` the frame itself goes.
  const counts = `[a, a, b].map((client) => (client.destroy(), document.querySelector("iframe")?.dataset.count))`;
  expect(await page.evaluate(counts)).toEqual(["1", "1", undefined]);
});

// The second flag is a path and no version number; it must not get into the script's address, so
// 1.0.24 is loaded instead. That case also begins without a `pid`.
test.each([
  { flag: "1.0.30", version: "1.0.30", before: "VUZ_CONFIG = { pid: 'shop' }" },
  { flag: "../../other", version: "1.0.24", before: "" },
])("the flag $flag, set on another host, loads the analysis plugin", async ({ flag, version, before }) => {
  const page = await openBarePage({ url: "http://tools.vendaro.com/bare", modules: [storageClient] });
  await page.evaluate(
    `new modules["${storageClient}"].default().setItem("vuz-plugin-adata-open", "${flag}")`,
  );
  await gotoBarePage(page, { before, scripts: ["rerad-logger"] });
  // The frame is created once there is a `pid`. In the first case that is at the start, in the
  // second after `setConfig`; setting the same `pid` again must not load the plugin twice, which
  // the last check covers.
  expect(await page.locator("iframe").count()).toBe(before ? 1 : 0);
  await page.evaluate(`VUZ.setConfig("pid", "shop"); VUZ.setConfig("uid", 1)`);
  await eventually(() => page.evaluate("window.VUZPluginAdata?.url")).toContain(
    `/tracker-plugin-adata/${version}/load.js`,
  );
  expect(await page.locator("script[src*=adata]").count()).toBe(1);
});

test("a storage frame that hangs doesn't keep the page loading", async () => {
  marketplace.faults.set(storageFramePath, { silent: "hang" });
  const before = "VUZ_CONFIG = { pid: 'p1' }";
  // "commit" returns before the page has loaded. A frame that is still loading holds back the load
  // event of its parent, so waiting for that event here could block the test before it has checked
  // anything.
  const page = await openBarePage({
    head: production,
    before,
    scripts: ["rerad-logger"],
    clock: "running",
    waitUntil: "commit",
  });
  await page.locator("iframe").waitFor({ state: "attached" });
  await inTime(page, () => page.evaluate("document.readyState")).toBe("complete");
});
