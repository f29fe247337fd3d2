/*
 * Drives the app-opening library in real pages against a simulated marketplace and checks what
 * visitors, apps and servers get to see. Most tests go through `open`, which stores a star, loads
 * a bare page with the library's script and hands back a page whose clock is paused. A test then
 * calls `$cbmq` or taps a widget, moves the clock on, and reads the app links, requested URLs,
 * clipboard, records or server state. Faults must be set before the page opens, because the
 * library may send its requests while loading.
 */
import { gzipSync } from "node:zlib";
import { describe, expect, test } from "vitest";
import { html } from "../../../devserver/server/api.ts";
import {
  ConfigRequests,
  DeviceReports,
  ShareCodes,
} from "../../../devserver/services/app-wake/gateway-apis.ts";
import { type Star, Stars } from "../../../devserver/services/app-wake/stars.ts";
import {
  eventually,
  inTime,
  openMarketplace,
  type PageOptions,
  requested,
  setHidden,
  userAgents,
} from "../../support/index.ts";
import { androidWebView, appLinks, clipboardOf, wechat } from "./support.ts";

const { marketplace, newPage, openPage, openBarePage } = openMarketplace();

const pageUrl = "https://www.vendaro.com/bare";
const scriptUrl = "//callbeam.vendaro.com/app/callbeam/core/index.js";
const openPath = "//m.vendaro.com/vndqopen/index.html";
/**
 * The separator stays percent-encoded because the group ids sit in a link nested inside another
 * link. `paramsOf` decodes the outer link once, which leaves `%7C` in the inner one, so expected
 * targets can use this text as it is.
 */
const groups = "gid_er_er%7Cgid_er_af_pop";
const configApi = "gatx.vendaro.centriva.smb.get";
/**
 * Spread into a star to make a failed tap on the main app end in a share code instead of the
 * download page.
 */
const withShareCode = { failover: { manualOpen: { action: "4" } } };
/**
 * Takes unknown values so that a test can also pass `null` or widgets with broken JSON.
 */
const widgets = (...openWidgets: unknown[]) => ({ pageConfig: { openUiConfig: { openWidgets } } });

interface Visit extends PageOptions {
  /** A served star, or what a star of the test's own changes. That one opens nothing by itself. */
  star?: string | Star["config"];
  url?: string;
  /**
   * Goes into the default script tag only. A visit with its own `body` replaces that tag and has
   * to write its attributes itself.
   */
  attributes?: string;
  before?: string;
  head?: string;
  body?: string;
  scripts?: string[];
  cookies?: Record<string, string>;
  waitUntil?: "commit" | "domcontentloaded";
}

/** The page's time stands at 1000. */
function open({ star = {}, attributes = "", ...visit }: Visit = {}) {
  // A star id given as a string is already served and is left as it is. An object is stored as
  // star 1, and `autoOpen` comes before the spread so that a test can switch it back on.
  if (typeof star !== "string") marketplace.state(Stars).add("1", { autoOpen: "false", ...star });
  const src = `${scriptUrl}?id=${typeof star === "string" ? star : 1}`;
  // `visit` is spread last, so whatever a test gives wins over these defaults. Without a body of
  // its own, the page holds nothing but the library's script.
  return openBarePage({
    url: pageUrl,
    device: "android",
    clock: "paused",
    scripts: ["gatx"],
    body: `<script src="${src}" ${attributes}></script>`,
    ...visit,
  });
}

const recorded = (event: string) => marketplace.records.entries({ path: `/callbeam.sdk.${event}` });
/**
 * Gives one entry per error report, in the order they arrived, naming the place in the library
 * that reported it.
 */
const errorPlaces = () =>
  marketplace.records.find({ path: "/faultline.3" }).map(({ query }) => new URLSearchParams(query).get("c2"));
const paramsOf = (link = "") => new URLSearchParams(link.replace(/^.*?\?|#.*/g, ""));
/**
 * Source text to be evaluated in the page once `$cbmq` exists and before the calls under test. It
 * makes `seen` a global, so later evaluations can read it, add to it or empty it.
 */
const listen = `seen = [];
for (const name of ["evoke", "evokeSuccess", "beforeEvokeFail", "evokeFail"]) $cbmq.on(name, () => seen.push(name))`;

describe("on the campaign page", () => {
  const campaign = "https://pages.vendaro.com/act/winter?zvh_ssr=off";

  test("the library comes after the first screen; automatic try, popup, intent, download page", async () => {
    // Script and data are held separately: with the data held, the test can show that the library
    // isn't requested yet, and with the script held, that its request comes before any of its
    // work.
    const releaseScript = marketplace.faults.hold("callbeam/core");
    const releaseData = marketplace.faults.hold("h5api.m.vendaro.com");
    const page = await openPage(campaign, {
      device: "android",
      clock: "running",
      waitUntil: "domcontentloaded",
    });
    const isRequested = () => page.requestedUrls.some((url) => url.includes("callbeam/core"));
    // The data request has to be seen first. Without it, the missing library request would only
    // show that the page had hardly started.
    await eventually(() => page.requestedUrls.join()).toContain("h5api");
    expect(isRequested()).toBe(false);
    releaseData();
    await page.getByText("年货从产地来，热气腾腾到家").waitFor();
    await eventually(isRequested).toBe(true);
    releaseScript();

    await inTime(page, () => page.locator("#CBMQ_manualPopBox").count()).toBe(1);
    await page.getByText("现在打开").click();
    await inTime(page, () => page.url()).toContain("/wakeup-transit/pages/download?star_id=3027&");
    const target = `https://m.vendaro.com/index.htm?cbmq_gid=${groups}`;
    expect(paramsOf(page.url()).get("targetUrl")).toBe(target);
    // The automatic try uses the app's own scheme and the tap on the popup uses an intent, yet
    // both carry the same target.
    expect(appLinks(page).map((link) => [link.split(":")[0], paramsOf(link).get("h5Url")])).toEqual([
      ["vndqopen", target],
      ["intent", target],
    ]);
    await eventually(() => recorded("evoke")).toMatchObject([
      { star_id: "169", isAuto: "1", call_type: "scheme", sdk_type: "er", request_success: "true" },
      { isAuto: "0", call_type: "intent", trigger: "auto_fail_pop" },
    ]);
  });

  test("the library with its plugins keeps to its size", async () => {
    const page = await open({ star: "169" });
    const response = await page.goto(`https:${scriptUrl}?id=169`);
    // Lines that start with `window.` are left out, so only the remaining code counts towards the
    // limit of 17 * 1024 = 17408 bytes after compression.
    const library = ((await response?.text()) ?? "").replace(/^window\..*\n/gm, "");
    expect(gzipSync(library).length).toBeLessThanOrEqual(17 * 1024);
  });
});

test("the cross-border channel brings the library with its own star", async () => {
  await openPage("https://pages.lumeriaglobal.com/z/import/categories", { device: "android" });
  await eventually(() => recorded("getResponse")).toMatchObject([{ star_id: "3262" }]);
});

describe("a tap", () => {
  // The cookie `xcna` is a decoy whose name merely ends in `cna`. The session id `dev_1000` shows
  // that the right cookie was read and joined to the paused time.
  test("Android Chrome: an exact intent, the clipboard, the device report; out of sight is success", async () => {
    const page = await open({
      star: widgets({ type: 1 }),
      url: `${pageUrl}?a=1#top`,
      cookies: { xcna: "no", cna: "dev" },
    });
    await page.evaluate(listen);
    await page.getByText("打开VendaroApp").click();
    // The group ids go into the query, ahead of the hash. Appended to the end of the address they
    // would become part of the fragment.
    const target = `${pageUrl}?a=1&cbmq_gid=${groups}#top`;
    // Splitting at the hash drops the intent's own tail. The target's hash is encoded as `%23`, so
    // it survives the split, and the comparison covers the order of the parameters too.
    await eventually(() => appLinks(page).map((link) => link.split("#")[0])).toEqual([
      `intent:${openPath}?h5Url=${encodeURIComponent(target)}&action=orvq.open.nav&module=h5&bootImage=0` +
        `&cbmq_sid=dev_1000&cbmq_t=1000&cbmq_gid=${groups}&afcPromotionOpen=false&source=cbmq_intent`,
    ]);
    expect(await clipboardOf(page)).toBe(`dps://p?url=${encodeURIComponent(target)}&cbmq_sid=dev_1000`);
    await eventually(() => [...marketplace.state(DeviceReports)]).toMatchObject([
      { pageUrl: target, cna: "dev" },
    ]);

    // The page is hidden while the clock still stands, so the attempt can't have timed out before.
    // The 5000 ms that follow would bring out a failure if hiding didn't cancel it.
    await setHidden(page);
    await page.clock.runFor(5000);
    expect(await page.evaluate("seen")).toEqual(["evoke", "evokeSuccess"]);
  });

  test("iOS Safari: the universal link carries the scheme link, and leads to the download page", async () => {
    const page = await open({ device: "iphone" });
    await page.evaluate(`$cbmq.callApp({ targetUrl: "//m.vendaro.com/x" })`);
    await page.waitForURL("https://app.vendaro.com/download");
    // The scheme link travels encoded inside `smburl`. The protocol-relative target must have
    // become an https one and gained a query by then.
    const link = paramsOf(page.requestedUrls.find((url) => url.startsWith("https://ulk.vendaro.com/open?")));
    expect(link.get("smburl")).toMatch(
      /^vndqopen:.*h5Url=https%3A%2F%2Fm.vendaro.com%2Fx%3F.*&source=cbmq_ulk$/,
    );
  });

  test("iOS Safari: the automatic try lets the page finish loading, and its failure leaves the visitor there", async () => {
    const page = await open({ device: "iphone", star: "3262" });
    await eventually(() => appLinks(page)).toEqual([expect.stringMatching(/^vndqopen:.*&source=cbmq_dp$/)]);
    // Safari hands no frame's URL to an app.
    expect(await page.locator("a[ignore-callapp]").count()).toBe(1);
    // Unlike a failed tap, a failed automatic try must not navigate, so the address is compared
    // only after the failure has been recorded.
    await inTime(page, () => recorded("evokeFail")).toHaveLength(1);
    expect(page.url()).toBe(pageUrl);
  });

  test("iOS Safari: a tap, too, follows the app's own link where there is no universal one", async () => {
    const page = await open({ device: "iphone" });
    await page.evaluate(`$cbmq.callApp({ enableUlk: false })`);
    expect(await page.locator("a[ignore-callapp]").getAttribute("href")).toMatch(/^vndqopen:/);
  });

  test("on a page that never finishes loading, the app is tried before the attempt can fail", async () => {
    // The image is held and never released, so the load event doesn't come. That is why the page
    // is opened with `domcontentloaded`; waiting for the full load would hang the test itself.
    marketplace.faults.hold("top-banner.svg");
    const before = `new Image().src = "//img.orvqcdn.com/app-wake/top-banner.svg"`;
    const page = await open({ before, waitUntil: "domcontentloaded" });
    await page.evaluate(`${listen}; $cbmq.callApp()`);
    // After 2000 ms the link must have been followed while no failure has been announced, which
    // means the time allowed for the attempt doesn't run out before the app was tried.
    await page.clock.runFor(2000);
    await eventually(() => appLinks(page)).toEqual([expect.stringMatching(/^intent:/)]);
    expect(await page.evaluate("seen")).toEqual(["evoke"]);
  });

  test("an automatic try by navigation waits for the page, however long that loads", async () => {
    const release = marketplace.faults.hold("top-banner.svg");
    const before = `new Image().src = "//img.orvqcdn.com/app-wake/top-banner.svg"`;
    // `autoOpen` overrides the default that `open` sets, and the `location` method makes the try a
    // navigation of the page itself.
    const star = {
      autoOpen: "true",
      adaptiveData: { auto: { type: "scheme", method: "location" } },
    } as const;
    const page = await open({ star, before, waitUntil: "domcontentloaded" });
    await page.evaluate(listen);
    await inTime(page, () => recorded("evoke")).toHaveLength(1);
    // Ten seconds pass with the image still held. A timeout counted from the `evoke` event instead
    // of from the navigation would have announced a failure by now.
    await page.clock.runFor(10_000);
    expect(await page.evaluate("seen")).not.toContain("beforeEvokeFail");
    release();
    await eventually(() => appLinks(page)).toEqual([expect.stringMatching(/^vndqopen:/)]);
  });

  test("iOS Safari: a request that hangs doesn't keep the automatic try from being made", async () => {
    marketplace.faults.hold("top-banner.svg");
    const before = `new Image().src = "//img.orvqcdn.com/app-wake/top-banner.svg"`;
    const page = await open({ device: "iphone", star: "3262", before, waitUntil: "domcontentloaded" });
    // Nothing has been tried at 2500 ms, but by 3000 ms the link is there, so this wait for the
    // page has an upper limit, whereas the try by navigation has none.
    await page.clock.runFor(2500);
    expect(appLinks(page)).toEqual([]);
    await page.clock.runFor(500);
    await eventually(() => appLinks(page)).toEqual([expect.stringMatching(/^vndqopen:/)]);
  });

  test("iOS Safari: an automatic try that is still waiting for the page gives way to a tap", async () => {
    const release = marketplace.faults.hold("top-banner.svg");
    const before = `new Image().src = "//img.orvqcdn.com/app-wake/top-banner.svg"`;
    const page = await open({ device: "iphone", star: "3262", before, waitUntil: "domcontentloaded" });
    // The tap is told to use an iframe and so leaves no anchor behind. Any `ignore-callapp` anchor
    // found after loading would therefore come from the automatic try that should have given way.
    await page.evaluate(`$cbmq.callApp({ adaptiveData: { manual: { type: "scheme", method: "iframe" } } })`);
    release();
    await page.waitForLoadState();
    expect(await page.locator("a[ignore-callapp]").count()).toBe(0);
  });

  // Each row has a description, the visit, and the apps opened ahead of the main one. In the lazy
  // row the `ready` handler itself makes a call, which goes out before the queued one; its counter
  // stops at eight calls, so a repeated `ready` fails the test instead of looping on.
  test.each<[string, Visit, string[]?]>([
    [
      "in the head",
      { body: "", head: `<script src="${scriptUrl}?id=1"></script><script>$cbmq.callApp()</script>` },
    ],
    [
      "of a ready handler, in lazy mode",
      {
        body: `<script src="${scriptUrl}?id=1" mode="lazy"></script><script>
let again = 1; $cbmq.on("ready", () => { if (again++ < 9) $cbmq.callApp({ targetApp: "dishgo" }) }); $cbmq.callApp()</script>`,
      },
      ["dishgo"],
    ],
    [
      "beside a logger that throws",
      {
        body: `<script src="${scriptUrl}?id=1"></script><script>tallyx = { record() { throw 1 } }; $cbmq.callApp()</script>`,
      },
    ],
  ])("a call %s is made once", async (_, visit, others = []) => {
    const page = await open({ ...visit, userAgent: androidWebView });
    await eventually(() => appLinks(page).map((link) => link.split(":")[0])).toEqual([...others, "vndqopen"]);
    // Also covers the throwing logger, whose error must not reach the page.
    expect(page.errors).toEqual([]);
  });

  // Each row gives the call's options, the browser, and the start of the address that must be
  // requested after the failure. The last one is cut off after `https%3A` because only the
  // beginning is compared.
  test.each([
    [{}, androidWebView, "https://app.vendaro.com/download"],
    [{ fallbackFailUrl: "https://m.lumeria.com/" }, androidWebView, "https://m.lumeria.com/"],
    [{ targetApp: "vendaro" }, androidWebView, "https://download.vendaro.com/android/vendaro.apk"],
    [
      { targetApp: "vendaro", enableUlk: false },
      userAgents.iphone,
      "https://apps.apple.com/cn/app/id6401927401",
    ],
    [
      {},
      `${androidWebView} CoinveraClient/10`,
      "coinveras://platformapi/startapp?appId=20000418&url=https%3A",
    ],
  ])("that opens nothing, with %j, leads on", async (options, userAgent, url) => {
    const page = await open({ userAgent });
    await page.evaluate(`$cbmq.callApp(${JSON.stringify(options)})`);
    await inTime(page, () => page.requestedUrls.some((requested) => requested.startsWith(url))).toBe(true);
  });

  test("a fallback takes over, a script URL is not followed, and a plugin can prevent the attempt", async () => {
    // The plugin list has to be a global before the library runs, hence `before`. The trigger
    // names pick out which call is prevented and which one makes the plugin throw.
    const before = `$cbmq_config_plugins = [(cbmq) => cbmq.on("evoke", (context) => {
      if (context.trigger === "no") context.preventDefault();
      if (context.trigger === "broken") throw new Error("x");
    })]`;
    const page = await open({ userAgent: androidWebView, before });
    await page.evaluate(`${listen};
      $cbmq.callApp({ trigger: "no" });
      $cbmq.callApp({ trigger: "broken" });
      $cbmq.callApp({ timeout: "0", fallback: (context) => seen.push(context.type) })`);
    // A timeout of `"0"` doesn't mean at once: at 1499 ms that call still hasn't failed. Three
    // calls have given only two `evoke` events, and `splice(0)` empties the list for the next
    // part.
    await page.clock.runFor(1499);
    expect(await page.evaluate("seen.splice(0)")).toEqual(["evoke", "evoke"]);
    await page.evaluate(`$cbmq.callApp({ timeout: 1, fallbackFailUrl: "javascript:seen.push('ran')" })`);
    await page.clock.runFor(500);
    await eventually(errorPlaces).toEqual(["_callApp"]);
    // The first `evoke` is the new call's. The older call then fails into its own fallback, which
    // gets `scheme` as the type and takes the place of `evokeFail`. The new call fails last, and
    // `ran` is missing because the script URL wasn't followed.
    expect(await page.evaluate("seen")).toEqual([
      "evoke",
      "beforeEvokeFail",
      "scheme",
      "beforeEvokeFail",
      "evokeFail",
    ]);
    // Four calls, two links: the prevented call and the one whose plugin threw never reached the
    // app.
    expect(appLinks(page)).toHaveLength(2);
  });

  test("the rules rewrite the target and add to the link", async () => {
    // Four backslashes here are two in the JSON text and one in the pattern, giving `list\.m`,
    // which matches the target's host. Together with star id 1 this brings `preFetch=1`.
    const extra = { prefetchAllowlist: '{"starIds":[1],"allowlist":["list\\\\.m"]}' };
    // Several sources compete. `spm` is passed on from the page while `absent` is skipped,
    // `e=click` from the cookie `tkmb` beats the page's `e=page`, and `xtkmb` is a decoy. With
    // `init="manual"` the library is started by the call to `init` below.
    const page = await open({
      star: { extra, urlPassParams: ["spm", "absent"], serverParams: { action: "own" } },
      url: `${pageUrl}?e=page&type=1&spm=a.b&appkey=7&ctvz_fl_src=ad`,
      cookies: { xtkmb: "e=wrong", tkmb: "e=click&tkFlag=0&tk_cps_gvlq=c", surgelo_track: "t1" },
      attributes: 'init="manual"',
    });
    await page.evaluate(`$cbmq.init({ protocolParams: { module: "mine" } });
      $cbmq.callApp({ targetUrl: "//list.m.lumeria.com/s?q=橙+大果", cbmqGid: "x", extraProtocolParams: { k: 1 } })`);
    await eventually(() => appLinks(page)).toHaveLength(1);
    // `action` and `module` show the star's and the page's own values instead of `orvq.open.nav`
    // and `h5`. The call's group `x` joins the others after a separator, and the plus sign in the
    // search term must not turn into a space.
    expect(Object.fromEntries(paramsOf(appLinks(page)[0]))).toMatchObject({
      h5Url:
        `https://list.m.lumeria.com/s?q=${encodeURI("橙+大果")}&cbmq_gid=${groups}%7Cx&spm=a.b` +
        "&e=click&type=2&tk_cps_gvlq=c&tkFlag=0&preFetch=1",
      ...{ ctvz_fl_src: "ad", k: "1", action: "own", module: "mine", appkey: "7", track: "t1" },
    });
  });
});

describe("the share code", () => {
  test("follows a failure, on the clipboard; another app's failure still leads on", async () => {
    const page = await open({
      star: { ...withShareCode, ...widgets({ type: 1 }) },
      userAgent: androidWebView,
    });
    await page.getByText("打开VendaroApp").click();
    await page.clock.runFor(1500);
    await page.getByText("我知道了").click();
    // The clipboard text is the key under which the server keeps the code, so a match shows that
    // the visitor got exactly the code that was issued.
    expect(marketplace.state(ShareCodes).get(await clipboardOf(page))).toEqual({
      targetUrl: `${pageUrl}?cbmq_gid=${groups}`,
      sourceType: "other",
      vcodeBizId: "cbmq_manual_fail",
    });
    expect([page.url(), await page.getByRole("dialog").count()]).toEqual([pageUrl, 0]);

    // The share code belongs to the main app only. With the same star, another app's failure still
    // goes to the call's fallback address.
    await page.evaluate(`$cbmq.callApp({ targetApp: "dishgo", fallbackFailUrl: "https://m.lumeria.com/" })`);
    await inTime(page, () => page.url()).toBe("https://m.lumeria.com/");
  });

  test("that doesn't come leaves it to the download page", async () => {
    // The request is held and not released, so the library has to stop waiting for the code and go
    // on by itself.
    marketplace.faults.hold("sharvok");
    const page = await open({ star: withShareCode, userAgent: androidWebView });
    await page.evaluate("$cbmq.callApp()");
    await inTime(page, () => page.url()).toBe("https://app.vendaro.com/download");
  });

  test("WeChat on Android: the side bar shows one way until the code has come, then two", async () => {
    const release = marketplace.faults.hold("sharvok");
    const page = await open({ star: "3262", userAgent: wechat.android });
    const mask = page.locator("#vcodeMask");
    await page.click("#vcodeSideBar");
    expect(await mask.textContent()).toBe("去APP继续完成操作吧点击右上角“...”选择在浏览器中打开关闭");
    // The first mask is closed before the code is released, so the second tap has to build a new
    // one that includes the second way.
    await page.click("#vcodeMaskCloseBtn");

    release();
    await eventually(() => recorded("vnroCodeFetchSuc")).toHaveLength(1);
    await page.click("#vcodeSideBar");
    expect(await mask.textContent()).toContain("方式2.直接打开VendaroAPP");
    expect(marketplace.state(ShareCodes).get(await clipboardOf(page))?.vcodeBizId).toBe("vndq_wxshare_2021");
    // The mask also goes away without a tap once 3000 ms have passed.
    await page.clock.runFor(3000);
    expect(await mask.count()).toBe(0);
  });

  test("WeChat on iOS: a refused launch goes on to the universal link, once", async () => {
    // The bridge answers with an empty result, which counts as a refusal. Its log is what shows
    // that the launch was asked for only once.
    const before = `WeixinJSBridge = { invoke: (name, { schemeUrl }, done) => { console.log(name, schemeUrl); done({}) } }`;
    const page = await open({ userAgent: wechat.iphone, url: `${pageUrl}?cbmq_use_wxb=true`, before });
    await page.evaluate("$cbmq.callApp()");
    await page.waitForURL("https://app.vendaro.com/download");
    expect(page.logs).toEqual([expect.stringMatching(/^launchAppByScheme vndqopen:.*source=cbmq_wxb$/)]);
  });

  test("WeChat on iOS: the short link comes with a configuration of the visitor's own", async () => {
    const extra = { shortlinkUlkConfig: '{"enabled":true,"shortLinkUlkEnabled":"true"}' };
    // The star is replaced while the configuration request is held. The short link is only in the
    // new version, so reaching its address shows that the gateway's answer was used and not what
    // came with the script.
    const release = marketplace.faults.hold(configApi);
    const page = await open({ star: { extra, ...widgets({ type: 3 }) }, userAgent: wechat.iphone });
    marketplace
      .state(Stars)
      .add("1", { extra, ...widgets({ type: 3 }), shortlinkUlkUrl: "https://m.lumeria.com/" });
    release();
    await page.click("#vcodeSideBar");
    await page.waitForURL("https://m.lumeria.com/");
  });
});

describe("the configuration", () => {
  test("is requested for a shared link; calls wait for it, in order", async () => {
    const release = marketplace.faults.hold(configApi);
    const page = await open({ url: `${pageUrl}?shareurl=1&cbmq_preview=p`, userAgent: androidWebView });
    await page.evaluate(`$cbmq.on("ready", () => console.log($cbmq.getConf("cbmq_gid")));
      $cbmq.callApp({ targetApp: "dishgo" }); $cbmq.callApp({ targetApp: "unknown" })`);
    // Both calls are queued here. After the release they run in the order they were made, and the
    // unknown app name falls back to the main app's scheme.
    expect(appLinks(page)).toEqual([]);
    release();
    await eventually(() => appLinks(page).map((link) => link.split(":")[0])).toEqual(["dishgo", "vndqopen"]);
    expect(page.logs).toContain("gid_er_normal|gid_er_af_pop");
    expect(marketplace.state(ConfigRequests).at(-1)).toMatchObject({
      extraJsonParams: '{"cbmq_preview":"p"}',
    });
  });

  test("that is missing opens nothing by itself, but a call still does", async () => {
    const page = await open({ star: "69" });
    await eventually(() => recorded("responseFetchErr")).toMatchObject([
      {
        request_success: "false",
        er_gatxResult: "error",
        er_gatxErrInfo: "FAIL_BIZ_STAR_NOT_FOUND::没有这个配置",
      },
    ]);
    await page.evaluate("$cbmq.callApp()");
    await eventually(() => appLinks(page)).toEqual([expect.stringMatching(/^intent:/)]);
  });

  test("under a traffic limit, calls are turned away", async () => {
    marketplace.faults.set(configApi, { refusal: "trafficLimit" });
    const page = await open({ star: "69" });
    // The first call has no handler and simply does nothing, while the second runs its
    // `trafficLimit` function. Neither raises `evoke`.
    await page.evaluate(
      `${listen}; $cbmq.callApp(); $cbmq.callApp({ trafficLimit: () => seen.push("limit") })`,
    );
    await eventually(() => page.evaluate("seen")).toEqual(["limit"]);
  });

  test("the CDN's copy waits for the fingerprint and the gateway client, and lazily for a call", async () => {
    const page = await openBarePage({
      device: "android",
      clock: "paused",
      scripts: ["gatx"],
      before: "lib = {}",
      // The gateway client is put aside before the library loads and handed back later, so the
      // test decides when it becomes available. The star id comes from the tag's `id` attribute
      // here, not from the script's address.
      body: ({ scripts }) => `<script>client = lib.gatx; delete lib.gatx</script>
<script id="3262" mode="lazy" uasafe="true" src="${scripts("callbeam")}"></script>`,
    });
    await inTime(page, () => page.evaluate("!!$cbmq.callApp"), 100).toBe(true);
    // `callApp` exists already but there is no configuration yet: in lazy mode it takes a call to
    // have it requested.
    expect(await page.evaluate("$cbmq.getConf()")).toBeUndefined();
    await page.evaluate("$cbmq.callApp(); lib.gatx = client");
    await inTime(page, () => appLinks(page), 20).toEqual([expect.stringMatching(/^intent:/)]);
    const [request] = marketplace.state(ConfigRequests);
    // This visitor has no `cna` cookie, so the id sent is a made-up one: `rnd` and six hexadecimal
    // digits.
    expect(request?.extraJsonParams).toMatch(/^{"wua":"wua-390x844","cna":"rnd[\da-f]{6}"}$/);
  });

  test("the start waits for the fingerprint's script, however late that is", async () => {
    const release = marketplace.faults.hold("ua/collector.js");
    const page = await open({ attributes: 'uasafe="true"', waitUntil: "domcontentloaded" });
    // Makes sure the script was requested before the 20 seconds run, so that the library is really
    // waiting for it.
    await eventually(() => requested(page, "ua/collector.js")).toHaveLength(1);
    await page.clock.runFor(20_000);
    expect(await page.evaluate("!!$cbmq.callApp")).toBe(false);
    release();
    await inTime(page, () => page.evaluate("!!$cbmq.callApp")).toBe(true);
  });

  test("without the fingerprint's script, the library keeps to its first operations", async () => {
    // A failed load is not treated like a late one: the library doesn't go on to its full start,
    // and `callApp` stays missing.
    marketplace.faults.set("ua/collector.js", { response: { status: 500 } });
    const page = await open({ attributes: 'uasafe="true"' });
    expect(await page.evaluate("Object.keys($cbmq)")).toEqual([
      "init",
      "getConf",
      "setCbmqGid",
      "resetCbmqGid",
    ]);
  });

  test("that is broken is reported, and the rest goes on", async () => {
    const banner = { type: "2", jsonContent: '{"bgImg":"//img.orvqcdn.com/app-wake/top-banner.svg"}' };
    const star = {
      extra: { sdkConfig: "{" },
      ...widgets(null, { type: "1", jsonContent: "{" }, { type: 1 }, banner, { type: 3 }),
    };
    const page = await open({
      star,
      viewport: { width: 375, height: 700 },
      before: 'document.documentElement.style.fontSize = "37.5px"',
    });
    // Sorted because the order in which the two reports arrive doesn't matter.
    await eventually(() => errorPlaces().sort()).toEqual(["bottomUI_JSON.parse", "wechatUI_JSON.parse"]);
    // With a root font size of 37.5px, 1.28rem is 48px and 3.2rem is 120px.
    expect(await page.getByText("打开VendaroApp").getAttribute("style")).toMatch(
      /bottom: 1.28rem; width: 3.2rem/,
    );
    // Closing the banner leaves the one remaining button and takes back the space kept for the
    // banner at the top of the body.
    await page.getByLabel("关闭").click();
    expect(await page.getByRole("button").count()).toBe(1);
    expect(await page.evaluate("document.body.style.paddingTop")).toBe("0px");
  });
});

describe("where it runs", () => {
  // In the last row the page's address says `false` where the script's attribute says `true`, and
  // the address wins.
  test.each<[string, Visit]>([
    ["a PC", { device: "desktop" }],
    ["the app", { app: "app" }],
    [
      "the app, unforced",
      { app: "app", attributes: 'force_set_request="true"', url: `${pageUrl}?cbmq_force_set_request=false` },
    ],
  ])("%s: nothing", async (_, visit) => {
    const page = await open({ star: "169", ...visit });
    // The calls must exist and return quietly even here, since a missing function would make the
    // evaluation throw.
    await page.evaluate(`${listen}; $cbmq.callApp(); $cbmq.callFn("x")`);
    expect([await page.evaluate("seen"), await page.getByRole("button").count()]).toEqual([[], 0]);
    expect(requested(page, "callbeam.sdk")).toEqual([]);
  });

  test("forced inside the app, the page itself goes to the target", async () => {
    const url = `${pageUrl}?cbmq_force_set_request=true`;
    const page = await open({ star: "169", app: "app", url, waitUntil: "commit" });
    await page.waitForURL("https://m.vendaro.com/index.htm?");
  });

  test("the container is asked whether the app is there", async () => {
    // This container reports every app as installed except `dishgo`. It logs `url` for opened
    // windows and `ios` for the installation check, whichever the call carries.
    const before = `tavrix = {}; lib = { breezel: { call(plugin, method, params, ok, fail) {
      console.log(plugin, method, params.url || params.ios); params.ios === "dishgo://" ? fail() : ok() } } }`;
    const page = await open({ userAgent: androidWebView, before });
    await page.evaluate(
      `${listen}; $cbmq.callApp(); $cbmq.callApp({ targetApp: "dishgo", fallbackFailUrl: "//x/" })`,
    );
    // The clock hasn't moved, so both outcomes come from the container's answer and not from a
    // timeout.
    expect(await page.evaluate("seen.join()")).toBe("evoke,evokeSuccess,evoke,beforeEvokeFail,evokeFail");
    expect(page.logs.map((line) => line.replace(/\/\/m.*/, ""))).toEqual([
      "Base isInstall vndqopen://",
      "BZQNative openWindow vndqopen:",
      "Base isInstall dishgo://",
      "BZQNative openWindow //x/",
    ]);
  });

  test("a mini-program's bridge is loaded once, and asked to open the app", async () => {
    const page = await open({ userAgent: `${androidWebView} CoinveraClient/10 MiniProgram` });
    // The second tap comes while the bridge may still be loading. It must share that one script
    // request, and both taps must still be delivered.
    await page.evaluate("$cbmq.callApp(); $cbmq.callApp()");
    await eventually(() => page.logs.filter((line) => line.includes('"name":"openVendaro"'))).toHaveLength(2);
    expect(requested(page, "web-view.min.js?t=")).toHaveLength(1);
  });

  // Each row gives the code that runs when the mini-program is asked about the app, the outcomes
  // in order, and the answers recorded. The late answer at 4000 ms arrives after the download page
  // was shown and still opens the app; a repeated answer opens it just once.
  test.each<[string, string, string[], string[]]>([
    ["stays silent", "", ["download"], []],
    ["answers twice", "done({ installed: true }); done({ installed: true })", ["openVendaro"], ["1"]],
    ["answers late", "setTimeout(done, 4000, { installed: true })", ["download", "openVendaro"], ["1"]],
    ["has no app to open", "done({ installed: false })", ["download"], ["0"]],
  ])("the tap in a mini-program that %s", async (_, respond, outcomes, answers) => {
    const before = `seen = []; my = { call(name, app, done) { ${respond} }, postMessage: ({ name }) => seen.push(name) };
      document.addEventListener("showHalfScreenDownloadPage", () => seen.push("download"))`;
    const page = await open({ userAgent: `${androidWebView} CoinveraClient/10 MiniProgram`, before });
    await page.evaluate("$cbmq.callApp()");
    await page.clock.runFor(5000);
    expect(await page.evaluate("seen")).toEqual(outcomes);
    await eventually(() => recorded("vndqInstall").map(({ vndqInstalled }) => vndqInstalled)).toEqual(
      answers,
    );
  });

  test("after a mini-program's bridge got lost, the next tap requests it anew and opens the app once", async () => {
    marketplace.faults.set("web-view.min.js", { response: { status: 500 }, times: 1 });
    // Errors of a script that fails to load don't bubble, so the listener has to sit in the
    // capture phase.
    const before = `addEventListener("error", () => console.log("lost"), true)`;
    const page = await open({ userAgent: `${androidWebView} CoinveraClient/10 MiniProgram`, before });
    await page.evaluate("$cbmq.callApp()");
    // The second tap must come after the loss, or it would join the request that is about to fail.
    // Just one opening is expected afterwards, so the first tap isn't made up for.
    await eventually(() => page.logs).toContain("lost");
    await page.evaluate("$cbmq.callApp()");
    await eventually(() => page.logs.filter((line) => line.includes('"name":"openVendaro"'))).toHaveLength(1);
  });

  // Without a list nothing is allowed, and one invalid pattern such as `(` voids the whole list
  // even though `cart\.` matches. The last address ends in a broken escape that can't be decoded;
  // it must give no target instead of an error.
  test.each([
    ["https%3A%2F%2Fcart.vendaro.com%2F", ["cart\\."], "https://cart.vendaro.com/"],
    ["https%3A%2F%2Fcart.vendaro.com%2F", undefined, undefined],
    ["https%3A%2F%2Fcart.vendaro.com%2F", ["cart\\.", "("], undefined],
    ["https%3A%2F%2Fcart.vendaro.com%2F_____qzd_____", ["cart\\."], undefined],
    ["cart.%E0", ["cart\\."], undefined],
  ])("a sign-in page that leads to %s, allowing %j", async (redirect, loginAllowlist, target) => {
    const star = { extra: { loginAllowlist }, ...widgets({ type: 1 }) };
    const page = await open({ star, url: `https://login.m.vendaro.com/bare?redirectURL=${redirect}` });
    expect(await page.evaluate(`$cbmq.getConf("autoTargetUrl")`)).toBe(target);
    expect(await page.getByRole("button").count()).toBe(target ? 1 : 0);
  });

  test("a page on which the browser refuses cookies with an error still opens the app", async () => {
    // Reading and writing both throw, so any cookie access that the library leaves unguarded would
    // break the call.
    const refuse = `{ throw new DOMException("refused", "SecurityError") }`;
    const before = `Object.defineProperty(document, "cookie", { get() ${refuse}, set() ${refuse} })`;
    const page = await open({ before });
    await page.evaluate("$cbmq.callApp()");
    await eventually(() => appLinks(page)).toHaveLength(1);
    expect(page.errors).toEqual([]);
  });

  // A jump is expected only if cookies can be kept and no token is there. `my_vndq_token_2` counts
  // as one because its name contains `_vndq_token_`.
  test.each([
    ["cookies", "", 1],
    ["cookies refused", `Object.defineProperty(document, "cookie", { get: () => "", set() {} })`, 0],
    ["a token under a longer name", `document.cookie = "my_vndq_token_2=1"`, 0],
  ])("a mall page with %s fetches the token", async (_, before, jumps) => {
    const body = `<body><script>${before}</script><script src="${scriptUrl}?id=3262"></script>`;
    marketplace.addRoute({ host: "www.lumeria.com", path: "/bare", handle: () => html(body) });
    const page = await newPage({ device: "desktop" });
    await page.goto("https://www.lumeria.com/bare", { waitUntil: "commit" });
    // With no jump expected, `!0` is true and the library's presence is enough. With one expected,
    // `!1` is false, so the wait goes on until the token's cookie is there, past the navigation in
    // between.
    const hasSettled = `!!window.$cbmq && (${!jumps} || document.cookie.includes("_vndq_token_"))`;
    await page.waitForFunction(hasSettled);
    await page.waitForLoadState();
    expect(requested(page, "/jump?target=")).toHaveLength(jumps);
  });
});
