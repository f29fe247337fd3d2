/*
 * Tests what the mall's scripts do on a page besides the bar: starting the framework, running page
 * modules, sending records, the header and banner of a campaign, and the redirects of the login
 * page. `openFrameworkPage` builds a small page around the scripts with its own configuration,
 * markup and modules, while the header, banner and login tests open whole pages. Faults on the
 * shared `marketplace` make services fail or hang, and what the page logs is read back with
 * `waitForRecords`. Most time limits are reached by moving the page's clock, so a request must be
 * under way before the clock is moved past its limit.
 */
import { describe, expect, test } from "vitest";
import { type ServiceResponse, script } from "../../../devserver/server/api.ts";
import { frameworkScripts } from "../../../pages/mall/shell/parts.ts";
import {
  type BarePage,
  eventually,
  inTime,
  openMarketplace,
  type PageOptions,
  requested,
} from "../../support/index.ts";

const { marketplace, newPage, openPage, openBarePage, waitForRecords } = openMarketplace();

const campaign = "https://pages.lumeria.com/wow/act/weekly-market";

interface FrameworkPage extends PageOptions, Pick<BarePage, "url" | "head"> {
  config?: object;
  markup?: string;
  /** Runs between the framework and the mall's scripts. */
  setup?: string;
  cookies?: Record<string, string>;
  waitUntil?: "domcontentloaded";
}

/**
 * The caller's options are spread last and so replace the defaults, such as the URL. `Math.random`
 * is pinned to 0.5, so that whatever is drawn by lot comes out the same on every run.
 */
function openFrameworkPage({ config = {}, markup = "", setup = "", ...options }: FrameworkPage) {
  return openBarePage({
    url: "https://www.lumeria.com/bare",
    before: `g_config = ${JSON.stringify(config)}; Math.random = () => 0.5`,
    scripts: ["tessel"],
    // The markup comes first, so that the scripts find its elements. `setup` can already use
    // `TESSEL`, which has been loaded by then; that is why the first framework script is left out
    // of the list here.
    body: ({ scripts }) => `${markup}<script>${setup}</script>
      <script src="${scripts(...frameworkScripts.slice(1), "mui/mosaiko-act-headbanner")}"></script>`,
    ...options,
  });
}

describe("the bootstrap", () => {
  test.each([
    ["a PC page without the bar", {}, "", []],
    ["a PC page", {}, '<p id="J_TSiteNav">', ["login-api", "query_member_top"]],
    ["a phone page", { devId: "m" }, "", ["login-api"]],
    [
      "a phone page that wants details",
      { devId: "m", needMemberInfoMobile: 1 },
      "",
      ["login-api", "query_member_top"],
    ],
  ])("on %s", async (_, config, markup, services) => {
    const page = await openFrameworkPage({ config, markup });
    // Filtering a fixed list gives the services in a fixed order, whichever the page has called
    // first.
    expect(["login-api", "query_member_top"].filter((part) => requested(page, part).length)).toEqual(
      services,
    );
    expect([await page.evaluate("typeof VNDQ.Global.sendFaultline"), page.errors]).toEqual(["function", []]);
  });

  test("waits for its use on an early framework", async () => {
    const page = await openFrameworkPage({ setup: 'TESSEL.version = "1.20"' });
    // The elements are evaluated from left to right: `userInfo` is missing at first and exists as
    // soon as `VNDQ.use` has returned.
    const seen = `[typeof VNDQ.userInfo, (VNDQ.use("mod~global"), typeof VNDQ.userInfo), TESSEL.getModule("sizzle").alias]`;
    expect(await page.evaluate(seen)).toEqual(["undefined", "object", undefined]);
  });

  test("module URLs name a version once, also where a page carries the patch twice", async () => {
    const page = await openFrameworkPage({});
    // The first id already has its version in the right place and is left as it is. In the second,
    // 3.0.29 is put in after `lib` and the 2.0.0 before the file name goes, while 1.0.0 stays as
    // part of the path.
    const seen = `["mui/lib/3.0.29/az", "mui/lib/1.0.0/x/2.0.0/az"].map((id) => TESSEL.getModule(id).getFullPath())`;
    expect(await page.evaluate(seen)).toEqual([
      "//g.orvqcdn.com/mui/lib/3.0.29/az.js",
      "//g.orvqcdn.com/mui/lib/3.0.29/1.0.0/x/az.js",
    ]);
  });
});

test("a page module that is missing is hidden, one that throws is reported, and the others run", async () => {
  // The second `x/echo` stands after the modules that fail, so its "b" shows that they haven't
  // stopped the rest. An element with an empty module name is left alone.
  const page = await openFrameworkPage({
    markup: `<p data-mod-name="x/echo" data-config="a"></p><p data-mod-name="x/throws">stays</p>
      <p data-mod-name="x/missing">goes</p><p data-mod-name="">left</p><p data-mod-name="x/echo" data-config="b"></p>`,
    setup: `TESSEL.add("x/echo", () => (element, config) => element.append(config));
      TESSEL.add("x/throws", () => () => { throw "it's broken" })`,
    clock: "running",
  });
  const records = await waitForRecords({ path: "/lmrjs.1.1" }, 2);
  // Sorted, because the two records can arrive in either order. What is thrown here is a plain
  // string, not an `Error`, and must still reach the message.
  expect(records.map(({ entries }) => entries[0]?.msg).sort()).toEqual([
    "组件: x/throws 内部存在阻塞脚本错误,错误为：it's broken",
    "组件请求失败：x/missing 组件不存在，为了避免问题当前节点已隐藏",
  ]);
  // By then, one that is late would be asked for again.
  await page.clock.fastForward(5000);
  await page.evaluate(`new Promise((done) => TESSEL.use("x/echo", done))`);
  // `innerText` skips hidden elements, so the missing module's "goes" isn't among the words. The
  // one that threw keeps its content.
  expect((await page.innerText("body")).split(/\s+/)).toEqual(["a", "stays", "left", "b"]);
});

test.each([
  ["file", false],
  ["combo", true],
])("a page module whose %s hangs holds up no other", async (_, combine) => {
  const module = `TESSEL.add("x/late", () => (element) => element.append("late"))`;
  marketplace.addRoute({ host: "files.lumeria.com", path: "/x/late.js", handle: () => script(module) });
  // A page that combines its modules asks for them in one URL with `x/??`, which hangs as a whole.
  // `x/late` can then only come from its own file, which the route above serves. Without
  // combining, only the file of `x/hangs` is affected.
  for (const part of ["x/??", "x/hangs"]) marketplace.faults.set(part, { silent: "hang" });
  const page = await openFrameworkPage({
    markup: `<p data-mod-name="x/here"></p><p data-mod-name="x/late"></p><p data-mod-name="x/hangs">stays</p>`,
    setup: `TESSEL.config({ packages: { x: { base: "//files.lumeria.com/", combine: ${combine} } } });
      TESSEL.add("x/here", () => (element) => element.append("here"))`,
    clock: "running",
    waitUntil: "domcontentloaded",
  });
  await inTime(page, () => page.innerText("body")).toMatch(/^here\s+late\s+stays$/);
});

test("a page module's error is reported without the secrets in it", async () => {
  await openFrameworkPage({
    markup: `<p data-mod-name="x/throws"></p>`,
    setup: `TESSEL.add("x/throws", () => () => { throw new Error('no "price" in /item?id=7&token=s3cret') })`,
  });
  const [record] = await waitForRecords({ path: "/lmrjs.1.1" });
  // The `$` proves that nothing follows `token=`. The harmless `id=7` and the quotation marks have
  // to survive.
  expect(record!.entries[0]?.msg).toMatch(/错误为：Error: no "price" in \/item\?id=7&token=$/);
});

describe("the global module", () => {
  // The last column is the length of the error queue after one error. Modules under `own` are
  // added to the list of files, as `a-min.js` and `b.js`; with `faultline: [0]` the error isn't
  // queued. `removeFaultLine` leaves neither a request nor a queue, hence undefined for both.
  test.each([
    [{}, "poc/m.js,cdn/m.js,exit/m.js,faultline/m.js", 1],
    [
      { cvq_mods: { own: [0, ["a", "b"]], faultline: [0] } },
      "poc/m.js,cdn/m.js,exit/m.js,faultline/m.js,a-min.js,b.js",
      0,
    ],
    [{ removeFaultLine: true }, undefined, undefined],
  ])("the quality monitor with %j", async (config, files, queued) => {
    const page = await openFrameworkPage({ config, url: "https://www.lumeria.com/bare?cvq-debug" });
    expect(requested(page, "/cvq/")[0]?.split("??p.js,")[1]).toBe(files);
    // Calls the handler directly, if one has been installed, and then reads the queue that it
    // writes to.
    expect(await page.evaluate(`window.onerror?.("a b", "/x?token=s3cret"), window._cvq?.length`)).toBe(
      queued,
    );
    // `JSON.stringify` gives undefined where there is no queue, and `String` makes that a text
    // which the matcher accepts.
    expect(String(await page.evaluate("JSON.stringify(window._cvq)"))).not.toContain("s3cret");
  });

  // Only the first agent with a width of 750 has its cookie rewritten, to 320. A width of 640, the
  // `LMR-PD` agent and an ordinary browser keep theirs. The page's header is hidden for all three
  // app agents.
  test.each([
    ["OrvqApp(LMR/9.0)", 750, "dw:320&dh:1334&pw:2", true],
    ["OrvqApp(LMR/9.0)", 640, "dw:640&dh:1334&pw:2", true],
    ["OrvqApp(LMR-PD/9.0)", 750, "dw:750&dh:1334&pw:2", true],
    ["Safari", 750, "dw:750&dh:1334&pw:2", false],
  ])("in %s with the device width %i", async (userAgent, width, metrics, isHeaderHidden) => {
    const cookies = { _med: `dw:${width}&dh:1334&pw:2` };
    const page = await openFrameworkPage({ userAgent, cookies, markup: '<p id="header">' });
    const seen = await page.evaluate(`[TESSEL.Cookie.get("_med"), header.matches(".hidden")]`);
    expect(seen).toEqual([metrics, isHeaderHidden]);
  });

  test("the samples, when all are drawn", async () => {
    const page = await openFrameworkPage({
      url: "https://www.lumeria.com/bare?local-debug=1&token=s3cret",
      head: '<meta name="data-spm" content="a1">',
      markup: "<input><input><input><input>",
      config: { feedbackM: "2.0.0" },
      cookies: { _nk_: "%D6%D0" },
      clock: "paused",
    });
    // The module has to be ready before the clock moves, or its delayed samples wouldn't be
    // scheduled yet. The polling goes by interval because Playwright's default, animation frames,
    // may stand still on a paused clock.
    await page.waitForFunction(`TESSEL.getModule("mui/globalmodule/global-mod-m").status === 5`, null, {
      polling: 20,
    });
    await page.clock.runFor(7000);
    for (const input of await page.locator("input").all()) await input.focus();
    const records = await waitForRecords({ path: "/faultline.2" }, 2);
    // The records can arrive in either order. The page view has an empty `file`, so sorting by its
    // length puts that one first.
    const [pageView, keyboard] = records
      .map(({ entries }) => entries[0]!)
      .sort((a, b) => `${a.file}`.length - `${b.file}`.length);
    expect(pageView).toMatchObject({ nick: "", file: "", type: "9" });
    expect(pageView?.msg).toContain("[uhttps://www.lumeria.com/bare][c__PV][sa1.0][r100]");
    // The query is kept here, but the token's value is emptied. The page view above names the
    // address without any query.
    expect(keyboard?.file).toBe("https://www.lumeria.com/bare?local-debug=1&token=");
    expect(keyboard?.msg).toMatch(/accessibility\]\[t\d+\]\[caccessibility-h5\]\[r100\]无障碍受众者h5埋点$/);
    await eventually(() => requested(page, "/mui/monafly/1.0.0/monafly.js")).toHaveLength(1);
    expect(requested(page, "/mui/innerfbk/2.0.0/feedback-m.js?t=1")).toHaveLength(1);
    expect(page.logs.join()).toContain("安全警告！");
    // Unlike the page's own address, a URL handed to `record` is requested as it is, token
    // included.
    await page.evaluate(`VNDQ.globalToolFn.record("//log.orvqlog.com/theirs?token=t1")`);
    await eventually(() => requested(page, "/theirs?token=t1")).toHaveLength(1);
  });
});

describe("the header on phones", () => {
  test("a panel is fetched at the first tap, behind the indicator, and again after a failure", async () => {
    const page = await openPage(campaign, { device: "android" });
    await page.getByText("回顶部").waitFor();
    const indicator = page.locator(".mui-indicator-fixed");
    const cities = page.getByRole("dialog", { name: "选择城市" });
    let fail = () => {};
    const until = new Promise<void>((resolve) => (fail = resolve));
    // The failure is held back until `fail` is called, so that there is time to see the indicator.
    // It applies once, and the next attempt gets the panel.
    marketplace.faults.set("city-selector", { until, response: { status: 503 }, times: 1 });
    await page.tap("#J_CitySelector");
    await indicator.waitFor();
    fail();
    await indicator.waitFor({ state: "hidden" });

    // The indicator keeps a second tap away, but not a second key press.
    await page.focus("#J_CitySelector");
    const release = marketplace.faults.hold("city-selector");
    // Both key presses fall into the time in which the panel is held. They must share one request,
    // which makes two in all with the one that failed.
    for (const _ of [1, 2]) await page.keyboard.press("Enter");
    release();
    await cities.getByText("成都").tap();
    // An event on the window, named after the trigger's selector, opens the panel again without a
    // tap. It must come from the copy already fetched, as the count below confirms.
    await page.evaluate(`dispatchEvent(new Event("#J_CitySelector"))`);
    await cities.getByText("关闭").tap();
    expect(requested(page, "city-selector")).toHaveLength(2);

    for (const [trigger, name] of Object.entries({
      J_Search: "搜索",
      J_Category: "分类",
      J_GlobalNav: "导航",
    })) {
      await page.tap(`#${trigger}`);
      await page.getByRole("dialog", { name }).getByText("关闭").tap();
    }
    await waitForRecords({ path: /^\/lumeriaacti\.201504\.1001\.[3-6]$/ }, 7);
    expect([page.url(), page.errors]).toEqual([campaign, []]);
  });

  test("a search panel that fails or hangs gives way to the search page", async () => {
    // The second fault waits for a promise that never settles and so hangs for good. With the
    // clock running, the page's own time limit has to lead the visitor to the search page.
    for (const fault of [{ response: { status: 503 } }, { until: new Promise<void>(() => {}) }]) {
      marketplace.faults.set("searchbar", fault);
      const page = await openPage(campaign, { device: "android", clock: "running" });
      await page.getByText("回顶部").waitFor();
      await page.tap("#J_Search");
      await inTime(page, () => page.url()).toMatch(/^https:\/\/list\.lumeria\.com\/search_product/);
    }
  });

  test("keeps its buttons on the screen when the visitor's text is twice as large", async () => {
    const page = await openPage(campaign, { device: "android" });
    await page.addStyleTag({
      content:
        "#header :is(a, button) { font-size: 28px !important } #header .logo { font-size: 40px !important }",
    });
    // Content that overflows makes `scrollWidth` larger than the viewport, so 390 means that the
    // enlarged buttons still fit the width of the screen.
    expect(await page.evaluate("document.documentElement.scrollWidth")).toBe(390);
  });

  test("waits for the main content where the page asks for that", async () => {
    const page = await openFrameworkPage({
      device: "android",
      clock: "paused",
      config: { devId: "m", controlModuleOwn: true },
      markup: '<button id="J_GlobalNav">导航</button>',
    });
    // Gives the page 200 ms for its timers, then clicks and looks for the indicator at once. The
    // answer is true only if the click was handled.
    const isArmed = async () => {
      await page.clock.runFor(200);
      return page.evaluate(`J_GlobalNav.click(), !!document.querySelector(".mui-indicator")`);
    };
    // Only when the module has been loaded does a click without effect prove that it is waiting,
    // rather than not there yet.
    await eventually(() => page.evaluate(`TESSEL.getModule("mui/globalmodule/global-mod-m").status`)).toBe(5);
    expect(await isArmed()).toBe(false);
    await page.evaluate(`VNDQ.Global.fire("mainReady")`);
    expect(await isArmed()).toBe(true);
  });
});

describe("the banner", () => {
  // The page's clock stands at the epoch, 36 hours before the sale. Only the server's counts.
  const saleSeconds = 36 * 3600;
  // Each test decides through `respond` what the time service answers, and gets the name of the
  // callback to wrap it in. The wait for that response is set up before the navigation, as it may
  // come while the page is still loading.
  async function openBanner(respond: (callback?: string) => ServiceResponse) {
    marketplace.addRoute({
      host: "time.lumeria.com",
      path: "/t/gettime",
      handle: ({ query }) => respond(query.callback),
    });
    const page = await newPage({ clock: "paused" });
    const finished = page.waitForEvent("requestfinished", (request) => request.url().includes("/t/gettime"));
    await page.goto(campaign);
    await finished;
    return page;
  }
  // Answers with the server time that lies the given number of seconds before the sale: for 86,400
  // that is 129,600 - 86,400 = 43,200.
  const left = (seconds: number) => (callback?: string) =>
    script(`${callback}({ time: ${saleSeconds - seconds} })`);

  // The two sides of a day's boundary: exactly 24 hours show as one day and zeros, one second less
  // as hours only.
  test.each([
    [86_400, "距开抢01天00时00分00秒"],
    [86_399, "距开抢23时59分59秒"],
  ])("with %i seconds left", async (seconds, text) => {
    const page = await openBanner(left(seconds));
    await eventually(() => page.innerText(".J_count_bx .inner")).toBe(text);
  });

  test("reloads the page at zero, and only then", async () => {
    let seconds = 2;
    // `seconds` is read anew at each request, so the reloaded page learns that the sale has begun.
    // Passing `left(2)` itself would repeat the old answer.
    const page = await openBanner((callback) => left(seconds)(callback));
    await page.locator(".J_count_bx").waitFor();
    seconds = 0;
    // The load event is awaited before the clock moves, since the reload happens while the two
    // seconds run.
    await Promise.all([page.waitForEvent("load"), page.clock.runFor(2000)]);
    await eventually(() => requested(page, "/t/gettime")).toHaveLength(2);
    await page.getByText("赣南脐橙").waitFor();
    // Another second at zero must not reload the page again: the campaign has been requested
    // twice, at the opening and at the one reload.
    await page.clock.runFor(1000);
    expect([await page.isVisible(".J_count_bx"), requested(page, campaign).length]).toEqual([false, 2]);
  });

  test("at zero without a connection, as after sleep, the page stays until it can be had anew", async () => {
    const page = await openBanner(left(2));
    await page.locator(".J_count_bx").waitFor();
    // The mark on `window` is lost when the document is replaced, so it shows later whether the
    // page is still the same one.
    await page.evaluate(() => {
      Object.defineProperty(navigator, "onLine", { value: false });
      Object.assign(window, { isSamePage: true });
    });
    marketplace.faults.set(new URL(campaign).pathname, { silent: "drop" });
    // After zero the page asks for its own address and fails. It must have made that attempt
    // without giving up the document it has.
    await Promise.all([
      page.waitForEvent("requestfailed", (request) => request.url().includes(campaign)),
      page.clock.runFor(2500),
    ]);
    expect(await page.evaluate("window.isSamePage")).toBe(true);
    marketplace.faults.clear();
    // `navigator.onLine` is still overridden with false, so what brings the reload is a later
    // attempt that succeeds, not the flag.
    await Promise.all([page.waitForEvent("load"), page.clock.runFor(4000)]);
  });

  test("without the time and the goods, the page says so and stands; back online, it has the goods", async () => {
    marketplace.faults.set("floor_fresh", { response: { status: 500 }, times: 1 });
    // An empty script never calls the callback, so the banner doesn't learn the time and stays
    // hidden.
    const page = await openBanner(() => script(""));
    await page.locator("#fresh .floor-failed").getByText("商品暂时没能加载").waitFor();
    expect([await page.isVisible(".J_count_bx"), page.errors]).toEqual([false, []]);
    await page.evaluate("window.dispatchEvent(new Event('online'))");
    await page.locator("#fresh").getByText("赣南脐橙").waitFor();
  });
});

describe("the login page", () => {
  const start = "https://login.m.vendaro.com/login.htm?";
  const back = encodeURIComponent("https://www.lumeria.com/a?b=1&c=2");
  // The return address has to stand at the very end of the URL. It is passed in encoded, just as
  // it should appear there.
  const defaultLogin = (returnUrl: string) =>
    new RegExp(`\\?loginFrom=wap_lumeria&assets_js=.*css&redirectURL=${returnUrl}$`);

  // Both spellings of the parameter are accepted, and without one the way back is the home page.
  // An address that can't be decoded is passed on with its percent signs encoded again, "%E0" as
  // "%25E0". Return addresses on the daily host lead to the test sign-in, and the `qzt_sdk` agent
  // gets other parameter names.
  test.each([
    ["", {}, defaultLogin(encodeURIComponent("https://www.lumeria.com/"))],
    [`?redirect_url=${back}`, {}, defaultLogin(back)],
    ["?redirectURL=%E0%A4%A", {}, defaultLogin("%25E0%25A4%25A")],
    ["?redirectURL=https://daily.lumeria.net/", {}, "https://login.waptest.vendaro.com/login.htm?"],
    [`?redirectURL=${back}`, { userAgent: "qzt_sdk" }, `${start}newMini=true&TPL_redirect_url=${back}`],
  ])("with %j and %j", async (query, options, expected) => {
    // The page redirects straight away, so waiting for more than the commit could be cut short by
    // the next navigation.
    const page = await openPage(`https://login.lumeria.com/${query}`, { ...options, waitUntil: "commit" });
    await eventually(() => page.url()).toMatch(expected);
    expect(page.errors).toEqual([]);
  });

  test("sends the pharmacy's visitors to its own", async () => {
    const page = await newPage();
    // Nothing in the address tells these visitors apart, only the referrer does. The query is
    // carried over to the other sign-in.
    await page.goto("https://login.lumeria.com/?a=1", {
      referer: "https://www.remedelle.com.hk/",
      waitUntil: "commit",
    });
    await eventually(() => page.requestedUrls).toContain("https://login.remedelle.com/?a=1");
  });
});
