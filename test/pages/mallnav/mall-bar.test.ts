/*
 * Drives pages of a simulated marketplace in a browser and checks the bar with the greeting, the
 * cart count, the menus and the search field's hot queries. Tests put sessions, members and carts
 * into the shared `marketplace`, set or hold faults on its services, and then open a whole page
 * or, through `openBar`, the bar alone. Results come in asynchronously, so texts are polled with
 * `eventually`, and `requested` tells which services a page has called. Where order matters, a
 * response is held first, the page is brought into the state in question, and only then is the
 * response released.
 */
import { describe, expect, test } from "vitest";
import { type ServiceResponse, script } from "../../../devserver/server/api.ts";
import { Sessions } from "../../../devserver/services/account/sessions.ts";
import { Carts } from "../../../devserver/services/cart/carts.ts";
import { type Member, Members } from "../../../devserver/services/mall/members.ts";
import { siteNav } from "../../../pages/mall/shell/site-nav.ts";
import {
  eventually,
  openMarketplace,
  type PageOptions,
  requested,
  type TestPage,
} from "../../support/index.ts";

const { marketplace, newPage, openPage, openBarePage, gotoBarePage, waitForRecords } = openMarketplace();

const home = "https://www.lumeria.com/";
const barId = "@orvq/mui-common/index-pc";

/**
 * `innerText` leaves out what isn't displayed, so an expected string also proves which parts are
 * hidden. All whitespace is removed, so that the layout of the bar doesn't matter to the
 * comparison.
 */
const shown = async (page: TestPage, selector = "#login-info") =>
  (await page.locator(selector).innerText()).replace(/\s/g, "");

interface Bar extends PageOptions {
  url?: string;
  /**
   * Becomes the page's `g_config` by way of JSON, so functions and undefined values don't get
   * through.
   */
  config?: object;
  /** Signed in, by a session of which the page has no readable cookie. */
  member?: Partial<Member> & { nick?: string };
  /**
   * Script source that runs right after `g_config` has been assigned.
   */
  before?: string;
}

/** The bar alone, started. */
async function openBar({ url = `${home}bare`, config = {}, member, before = "", ...options }: Bar = {}) {
  const page = await newPage({ device: "desktop", ...options });
  // An empty object counts as a member too: `member: {}` signs in ann with the details that the
  // service has by default.
  if (member) {
    const { nick = "ann" } = member;
    // The session's key is the value of the cookie set below. A test can later put another nick
    // under the same key and so change who is signed in without touching the browser.
    marketplace.state(Sessions).set("id", { nick });
    Object.assign(marketplace.state(Members).of(nick), member);
    await page.context().addCookies([{ name: "_session_", value: "id", domain: ".lumeria.com", path: "/" }]);
  }
  // The style for `.hidden` is needed because the bar alone comes without the page's style sheets.
  // Without it, hidden parts would turn up in the text that `shown` reads.
  await gotoBarePage(page, {
    url,
    before: `g_config = ${JSON.stringify(config)}; ${before}`,
    head: "<style>.hidden { display: none }</style>",
    body: `${siteNav}<div id="mallSearch"><input id="mq"></div>`,
    modules: [barId],
  });
  await page.evaluate("LMR.init()");
  return page;
}

test("a visitor signs in, is greeted on both kinds of page with the cart's count, and signs out", async () => {
  // The cart is filled before anyone has signed in. The sign-in form is submitted below without
  // typing, so this has to be the nick that the form signs in.
  for (const itemId of ["1", "2"]) marketplace.state(Carts).add("暖冬小站", { itemId });
  const page = await openPage(home, { device: "desktop" });
  await eventually(() => shown(page)).toBe("喵，欢迎来Lumeria请登录免费注册");
  await page.click(".sn-login");
  await page.click("button[type=submit]");
  await page.waitForURL(home);
  await eventually(() => shown(page)).toBe("Hi，暖冬小站积分1.2万+消息3退出");
  await eventually(() => shown(page, ".sn-cart")).toBe("购物车2件");
  expect(await page.evaluate("[LMR.Global.isLogin(), VNDQ === LMR]")).toEqual([true, true]);
  // This path receives a record when the nick's cookie can't be read, as a later test provokes. An
  // ordinary sign-in must not send one.
  expect(requested(page, "/pass.htm")).toEqual([]);

  // Leads to the other kind of page, whose bar is read as a whole from `#J_TSiteNav` and shows
  // neither points nor messages.
  await page.click(".hero");
  await eventually(() => shown(page, "#J_TSiteNav")).toBe("Hi，暖冬小站退出购物车2件");
  await page.click("#J_TSiteNav >> text=退出");
  // Signing out navigates, and reading the text in the middle of that can reject. `catch(String)`
  // turns the error into a text that doesn't match, so the polling goes on.
  await eventually(() => shown(page, "#J_TSiteNav").catch(String)).toBe("喵，欢迎来Lumeria请登录购物车");
  expect(await page.evaluate("VNDQ.Global.isLogin()")).toBe(false);
  expect(page.errors).toEqual([]);
});

test("signing out on a PC page leads to the sign-in, and from there back", async () => {
  const page = await openBar({ member: {} });
  await page.click("#J_Logout");
  await page.click("button[type=submit]");
  await page.waitForURL(`${home}bare`);
});

test("whoever signs in at a campaign's foot comes back to it, also by their first click", async () => {
  const campaign = "https://pages.lumeria.com/wow/act/weekly-market";
  const page = await openPage(campaign, { device: "desktop" });
  // The click follows the opening directly, without waiting for a greeting or an invitation, so
  // the link has to know its way back from the start.
  await page.click("#J_FooterUser");
  await page.click("button[type=submit]");
  await page.waitForURL(campaign);
});

test.each([
  [
    "https://pages.lumeria.com/wow/act/weekly-market",
    "#J_TSiteNav, #J_FooterUser",
    "Hi，ann退出购物车1件ann",
  ],
  [home, "#login-info, .sn-cart", "Hi，ann退出购物车1件"],
])("%s, kept by the browser, greets who has signed in or out since", async (url, selector, greeting) => {
  const page = await openPage(url, { device: "desktop" });
  // Joins the texts of all matching elements and cuts the stretch from the points to the message
  // count, which only one of the two pages has: "Hi，ann积分1.2万+消息3退出" becomes "Hi，ann退出". On the
  // campaign page the nick at the foot follows the cart, hence the second "ann" in its greeting.
  const seen = async () =>
    (await page.locator(selector).allInnerTexts()).join("").replace(/\s|积分.*消息\d+/g, "");
  // The optional parts cover both pages: the link to register on the home page, and the sign-in
  // link at the campaign's foot.
  const invitation = expect.stringMatching(/^喵，欢迎来Lumeria请登录(免费注册)?购物车(登录)?$/);
  await eventually(seen).toEqual(invitation);
  marketplace.state(Carts).add("ann", { itemId: "1" });
  marketplace.state(Sessions).set("id", { nick: "ann" });
  // Browsers fire `pageshow` with `persisted` set when they bring a page back from their
  // back-forward cache. Here the event is dispatched by hand, so the document and its state stay
  // as they were.
  const comeBack = () =>
    page.evaluate('dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }))');

  const session = { name: "_session_", value: "id", path: "/" };
  // The cookie is set for both domains, so that a request to a service on either of them carries
  // the session.
  await page.context().addCookies([".vendaro.com", ".lumeria.com"].map((domain) => ({ ...session, domain })));
  await comeBack();
  await eventually(seen).toBe(greeting);
  // Only the browser forgets the session. The server still has it, so the page must go by what it
  // is told now and not by what it knew before.
  await page.context().clearCookies();
  await comeBack();
  await eventually(seen).toEqual(invitation);
});

test("a member's cart that is counted after they have signed out isn't shown", async () => {
  marketplace.state(Carts).add("ann", { itemId: "1" });
  marketplace.state(Sessions).set("id", { nick: "ann" });
  // Holds the answer with ann's count until `release` is called, which happens only after the page
  // has turned to a visitor.
  const release = marketplace.faults.hold("top_cart_quantity");
  const page = await newPage({ device: "desktop" });
  await page.context().addCookies([{ name: "_session_", value: "id", domain: ".lumeria.com", path: "/" }]);
  // A held response could keep the load event back, so the test goes on as soon as the document is
  // parsed.
  await page.goto(home, { waitUntil: "domcontentloaded" });
  // The count must have been asked for while the cookie was still there. Otherwise the request
  // would be a visitor's and the test would prove nothing.
  await eventually(() => requested(page, "top_cart_quantity")).toHaveLength(1);
  await page.context().clearCookies();
  await page.evaluate('dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }))');
  await page.locator(".sn-register").waitFor();
  // The listener is set up before the release, or the event could pass unnoticed.
  const count = page.waitForEvent("requestfinished", (request) =>
    request.url().includes("top_cart_quantity"),
  );
  release();
  await count;
  // That something is not shown can't be polled for. Waiting for a frame after the response gives
  // the page the chance to write the late count, had it wanted to.
  await page.evaluate("new Promise(requestAnimationFrame)");
  expect(await shown(page, ".sn-cart")).toBe("购物车");
});

test("the first floor's goods come without waiting for the visitor", async () => {
  // On a paused clock the page's timers don't fire, so no timeout can be what lets the goods
  // through.
  const page = await openPage(home, { device: "desktop", clock: "paused" });
  await eventually(() => page.locator(".floor .goods-grid").count()).toBe(1);
});

test("a floor whose goods a lost connection has cost gets them when it is back", async () => {
  const lost = { response: { status: 503 } };
  marketplace.faults.set("floor_fresh", lost);
  const page = await openPage(home, { device: "desktop" });
  await eventually(() => requested(page, "floor_fresh")).toHaveLength(1);
  // The first request after a tunnel often fails too.
  marketplace.faults.set("floor_fresh", { ...lost, times: 1 });
  // The unlimited fault has been replaced by one that hits a single request. The first attempt
  // after `online` therefore fails again, and the goods appear only if the floor tries once more
  // by itself.
  await page.evaluate("dispatchEvent(new Event('online'))");
  await page.locator("#floor-fresh .goods-grid").waitFor();
  expect(page.errors).toEqual([]);
});

test("menus open by pointer, tap and keyboard, and fetch their content once", async () => {
  const page = await openPage(home, { device: "desktop", hasTouch: true });
  await page.waitForSelector("#site-nav[role=navigation]");
  // The first move both starts the plugins and enters the menu.
  await page.hover(".sn-sitemap");
  await page.getByText("行业市场").waitFor();
  // Leaves the menu and enters it again. The count of `sn_sitemap` requests below shows that the
  // second opening uses the content already fetched.
  await page.hover(".hero");
  await page.hover(".sn-sitemap");
  await page.tap(".sn-mobile");
  await page.locator(".sn-qrcode").waitFor();
  await page.focus(".sn-seller .menu-hd");
  await page.getByText("商家规则").waitFor();
  expect(requested(page, "sn_sitemap")).toHaveLength(1);

  const [head, body] = [page.locator(".sn-favorite .menu-hd"), page.locator(".sn-favorite .menu-bd")];
  // Presses the keys in turn and reads the result at once, without waiting. Visibility and
  // `aria-expanded` are returned together because they must agree after each sequence.
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
    return [await body.isVisible(), await head.getAttribute("aria-expanded")];
  };
  await head.focus();
  // Two presses of Space must leave the menu open, and a single Tab away from its head must not
  // close it.
  expect(await press("Space", "Space", "Tab")).toEqual([true, "true"]);
  expect(await press("Escape")).toEqual([false, "false"]);
  // Three Tabs carry the focus further than the single one above, out of the menu, which then has
  // to hide. That may take a moment, so it is waited for.
  await press("Space", "Tab", "Tab", "Tab");
  await body.waitFor({ state: "hidden" });

  await page.locator(".floor").last().scrollIntoViewIfNeeded();
  await page.getByText("阳澄湖大闸蟹").waitFor();
  await waitForRecords({ path: "/msearch.3.1" });
  expect(await page.evaluate("[LMR.instance.searchbar.options.autoFocus, !!LMR.Global.mallbar]")).toEqual([
    true,
    true,
  ]);
  expect(page.errors).toEqual([]);
});

describe("the login area", () => {
  // Zero is a value and is shown, whereas -99 drops the label: with `points: -99` only "消息0" is
  // left, with `unreadMessages: -99` only "积分7". A hundred messages read "99+". The sub-account
  // has no session here, its name comes from the configuration alone, and the tag in it must
  // appear as text.
  test.each<[string, Bar, string]>([
    ["100 messages", { member: { unreadMessages: 100, points: 0 } }, "Hi，ann积分0消息99+退出"],
    ["no messages", { member: { unreadMessages: 0, points: -99 } }, "Hi，ann消息0退出"],
    ["an unknown count", { member: { unreadMessages: -99, points: 7 } }, "Hi，ann积分7退出"],
    ["a seller", { member: { isSeller: true }, config: { isSellerSite: true } }, "Hi，ann商退出"],
    ["an international member", { member: {}, config: { bizId: "hk" } }, "Hi，ann退出"],
    ["an international visitor", { config: { isInternational: true } }, "喵，欢迎来LumeriaGlobal请登录"],
    ["a sub-account", { config: { subUserNick: "<b>shop:ann" } }, "您好，<b>shop:ann退出"],
  ])("%s", async (_, bar, expected) => {
    const page = await openBar(bar);
    await eventually(() => shown(page)).toBe(expected);
    expect(page.errors).toEqual([]);
  });

  test("markup in a nick is text, a script URL is no link, and a broken cookie is no obstacle", async () => {
    // Were it inserted as markup, the quote would end an attribute, the tag would make an element
    // and `&amp;` would shrink to `&`. The text and the `title` are therefore compared with the
    // raw nick.
    const nick = '"><img/src=x>&amp;é中';
    const details = {
      newMessage: 1,
      lastMessage: "x",
      lastMessageType: 1,
      lastMessageUrl: "javascript:alert(1)",
    };
    marketplace.faults.set("query_member_top", {
      response: script(`_initMemberInfoCallback(${JSON.stringify(details)})`),
    });
    // The cookie's value ends in a lone percent sign, so `decodeURIComponent` throws on it. The
    // greeting must appear all the same, and a record goes to `/pass.htm`.
    const page = await openBar({ member: { nick, tag: 20 }, before: `document.cookie = "_nk_=%D6%D0%"` });
    await eventually(() => shown(page)).toBe(`Hi，${nick}消息1退出`);
    expect(await page.getAttribute(".j_UserNick", "title")).toBe(nick);
    // The `javascript:` address from the response is discarded, and the link leads to the general
    // message page instead.
    expect(await page.getAttribute(".j_MessageText", "href")).toContain("/message/lumeriaer");
    expect(await page.locator(".sn-member-level-prestiv:not(.hidden)").count()).toBe(1);
    await waitForRecords({ path: "/pass.htm" });
  });

  // Without the login status the member is treated as a visitor and details are never asked for,
  // hence the undefined status. Without the details the greeting stands, but has no counts.
  test.each([
    ["login_api.do", "喵，欢迎来Lumeria请登录免费注册", ["error", undefined]],
    ["query_member_top.do", "Hi，ann退出", ["success", "error"]],
  ])("with %s silent, all callbacks run, also after one that throws", async (service, expected, statuses) => {
    marketplace.faults.set(service, { silent: "hang" });
    const page = await openBar({ member: {}, clock: "paused" });
    // The first callback throws and the second notes the statuses. They are there at the end only
    // if the error has stopped neither the bar nor the other callbacks.
    await page.evaluate(`LMR.Global.loginStatusReady(() => { throw new Error("a page module") });
      LMR.Global.memberInfoReady((info) => { window.statuses = [info.status, info.memberInfo.status] })`);
    await page.clock.runFor(50);
    await eventually(() => requested(page, service)).toHaveLength(1);
    // Together with the 50 ms before, this passes the time after which the bar gives up on a
    // silent service. The error thrown above may surface as a rejection of `runFor`, which is
    // ignored since only the page's state counts.
    await page.clock.runFor(3100).catch(() => {});
    expect([await shown(page), await page.evaluate("statuses")]).toEqual([expected, statuses]);
  });

  test("asking again greets who has signed in meanwhile, even when the first response comes last", async () => {
    // The bar's own request, and that of `writeLoginInfo`.
    const release = marketplace.faults.hold("login_api.do", { times: 2 });
    const page = await openBar({ member: {}, clock: "paused" });
    await page.clock.runFor(50);
    await eventually(() => requested(page, "login_api.do")).toHaveLength(1);
    await page.evaluate(
      "LMR.Global.writeLoginInfo({}); window.calls = 0; LMR.Global.memberInfoReady(() => calls++)",
    );
    // The list is empty once both holds have been taken up by requests. From here on the service
    // answers at once, so the next request overtakes the two that are held.
    await eventually(() => marketplace.faults.list).toEqual({});
    await page.evaluate("LMR.Global.updateLoginInfo()");
    await eventually(() => shown(page)).toContain("积分");
    // Lets the time limits of the held requests run out before their responses are released, so
    // that both the timeouts and the late answers have had their chance to do damage.
    await page.clock.runFor(3100);
    release();
    await page.evaluate("window.wasLogin = LMR.userInfo.isLogin; LMR.Global.updateLoginInfo()");
    // The callback was registered once and `updateLoginInfo` has been called twice. Two runs are
    // expected in all, so neither an expired nor a late response may add another.
    await eventually(() => page.evaluate("[wasLogin, calls]")).toEqual([true, 2]);
    // The bar has been written several times by now, and the link must not pile up.
    expect(await page.locator(".sn-back-home").count()).toBe(1);
  });

  test.each([
    ["come while the next visitor is asked for", true],
    ["time out after the next visitor's", false],
  ])("a member's details that %s count for nothing", async (_, doTheyCome) => {
    // Replaced below by the promise's `resolve`. The executor runs synchronously, so the real
    // function is in place before anything can call it.
    let releaseDetails = () => {};
    // Applies to ann's request only, because of `times: 1`; bob's details come in the usual way.
    // The values of 1 would give them away if they reached the greeting.
    marketplace.faults.set("query_member_top", {
      until: new Promise<void>((resolve) => (releaseDetails = resolve)),
      response: script("_initMemberInfoCallback({ availablePoints: 1, newMessage: 1 })"),
      times: 1,
    });
    const page = await openBar({ member: {}, clock: "paused" });
    const asked = page.waitForRequest(/query_member_top/);
    await page.clock.runFor(50);
    const staleRequest = await asked;
    // Puts a second between ann's request and bob's, so that her time limit runs out while his
    // details are already there or on their way.
    await page.clock.runFor(1000);

    marketplace.state(Sessions).set("id", { nick: "bob" });
    // Keeps the question of who is signed in open, so that ann's details can arrive exactly in
    // that gap.
    const releaseStatus = marketplace.faults.hold("login_api.do");
    await page.evaluate("LMR.Global.updateLoginInfo()");
    if (doTheyCome) {
      releaseDetails();
      await (await staleRequest.response())?.finished();
    }
    releaseStatus();
    await eventually(() => shown(page)).toBe("Hi，bob积分1.2万+消息3退出");
    // Long enough for ann's request to time out in the second case. A timeout sets the status to
    // "error", which must not overwrite the success of bob's details.
    await page.clock.runFor(3100);
    expect(await page.evaluate("LMR.userInfo.memberInfo.status")).toBe("success");
  });

  test.each<[string, ServiceResponse]>([
    ["says that they have signed out", script("")],
    ["fails", { status: 503 }],
  ])(
    "a page that the browser has kept leaves nothing of a seller when the service %s",
    async (_, response) => {
      const page = await openBar({ member: { isSeller: true } });
      const ownMenu = page.locator(".j_MyVendaro");
      await ownMenu.waitFor({ state: "hidden" });
      await eventually(() => shown(page)).toContain("积分");
      // Set only after the seller has been greeted, so that the request made on coming back is the
      // first to meet it.
      marketplace.faults.set("login_api.do", { response });
      await page.evaluate(`dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }))`);
      await eventually(() => shown(page)).toContain("请登录");
      expect(await page.evaluate("[LMR.userInfo.nick, LMR.userInfo.memberInfo]")).toEqual(["", {}]);
      // This menu is hidden for sellers. It has to be visible again, as a visitor's bar has it.
      await ownMenu.waitFor();
    },
  );

  test("a sub-account signs out of the payment site too", async () => {
    const page = await openBar({ config: { subUserNick: "shop:ann" } });
    await page.waitForSelector("#site-nav[role=navigation]");
    await page.click("#J_Logout");
    await page.waitForURL("**/member/logout.jhtml");
    // The login service is never asked, since the configuration already names the sub-account. The
    // shop's own sign-out is called once on the way to the payment site.
    expect([requested(page, "/user/logout.htm").length, requested(page, "login_api")]).toEqual([1, []]);
  });
});

// The expected texts are parts of the URL. The address to return to is normally the whole current
// one, but a sign-in path at its end is cut off: `a?from=/member/login.jhtml` becomes `a?from=`.
// With `?to=/item` behind it, the path stays. International pages and the daily host have sign-in
// pages of their own, which take `redirect_url`.
test.each([
  [`${home}a`, {}, `//login.lumeria.com/?redirectURL=${encodeURIComponent(`${home}a`)}`],
  [`${home}member/login.jhtml`, {}, "//login.lumeria.com/"],
  [`${home}a?from=/member/login.jhtml`, {}, `redirectURL=${encodeURIComponent(`${home}a?from=`)}`],
  [`${home}member/login.jhtml?to=/item`, {}, encodeURIComponent("login.jhtml?to=/item")],
  [`${home}a`, { bizId: "hk" }, "//www.lumeriaglobal.com/wow/member-club/act/login?redirect_url=https"],
  ["https://www.daily.lumeria.net/a", {}, "//login.daily.lumeria.net/?redirect_url=https"],
])("the login URL on %s with %j", async (url, config, expected) => {
  const page = await openBar({ url, config });
  expect(await page.evaluate("LMR.globalToolFn.getLoginUrl()")).toContain(expected);
});

test("the cart's label follows the count", async () => {
  const page = await openBar();
  // The counts are set one after another on the same element, so each has to undo what the one
  // before left. Null counts as zero, and -1 stands for no count, which removes both the number
  // and the class.
  const labels = await page.evaluate(`[0, null, 12, -1].map((count) => {
    LMR.Global.setCartNum(count);
    const item = LMR.Global.getCartElem();
    return [item.textContent, item.matches(".mini-cart"), !!item.querySelector(".mc-pt3")].join();
  })`);
  expect(labels).toEqual([
    "购物车0件,true,true",
    "购物车0件,true,true",
    "购物车12件,true,false",
    "购物车,false,false",
  ]);
});

test("with __dev__ in the URL, hot queries come from the development proxy", async () => {
  const page = await openBar({ url: `${home}bare#/__dev__/list`, config: { bizId: "food" } });
  // A key that types nothing is enough as the first interaction, which starts the plugins.
  await page.keyboard.press("Shift");
  await eventually(() => requested(page, "https://suggest-dev.lumeria.com/sug")).toHaveLength(1);
});

// `src` is made of `bizId`, `sysId` and "pc", and missing parts leave only their dots: "..pc".
// With an `actId` the area and type change, and the position in the links is built from type and
// activity, "2_a1_aq", instead of from `src`.
test.each([
  [
    { bizId: "food", sysId: "list" },
    "area=lumeria-hq&code=utf-8&actId=&type=&src=food.list.pc",
    "food.list.pc_1.0_hq",
  ],
  [{ actId: "a1" }, "area=lumeria-activity&code=utf-8&actId=a1&type=2&src=..pc", "2_a1_aq"],
])("hot queries of %j", async (config, query, position) => {
  const page = await openBar({ config });
  await page.keyboard.press("Shift");
  expect(await page.locator(".hot-query a").first().getAttribute("href")).toContain(
    `?from=${position}&click_id=`,
  );
  expect(requested(page, "/sug")).toEqual([`https://suggest.lumeria.com/sug?callback=jsonpcm2&${query}`]);
});

test("a hot query without text has no link", async () => {
  // Queries given in the configuration. The null entry must be skipped without costing the one
  // after it.
  const searchbarHQ = { success: true, model: { list: [null, { query: "茶" }] } };
  const page = await openBar({ config: { bizId: "food", searchbarHQ } });
  await page.keyboard.press("Shift");
  await page.locator(".hot-query").waitFor();
  expect(await page.locator(".hot-query a").allTextContents()).toEqual(["茶"]);
});

test("a fragment serves all who ask meanwhile; one that comes too late does nothing", async () => {
  const page = await openBarePage({
    url: `${home}bare`,
    modules: ["@orvq/mui-common/js/tool"],
    clock: "paused",
  });
  const release = marketplace.faults.hold("sn_sitemap");
  // The two requests for `hd_sub_nav` share one fetch, and both callbacks run. `/x` is neither
  // fetched nor called back, and `sn_sitemap` is held, so `got` has two entries after two fetches.
  await page.evaluate(`window.got = [];
    for (const name of ["/x", "lmrbase/sn_sitemap", "lmrbase/hd_sub_nav", "lmrbase/hd_sub_nav"])
      Object.values(modules)[0].requestFragment(name, () => got.push(name))`);
  await eventually(() => page.evaluate("got.length")).toBe(2);
  // Passes the time limit for the held fragment. Its script still arrives after the release, but
  // must neither run the callback nor leave a global behind.
  await page.clock.runFor(5000);
  const finished = page.waitForEvent("requestfinished");
  release();
  await finished;
  expect(await page.evaluate("[got.length, typeof sn_sitemap]")).toEqual([2, "undefined"]);
  expect([requested(page, "fragment.").length, page.errors]).toEqual([2, []]);
});

test("a menu whose content has failed asks for it again at its next opening", async () => {
  marketplace.faults.set("sn_sitemap", { response: { status: 503 }, times: 1 });
  const page = await openBar();
  await page.keyboard.press("Shift");
  const menu = page.locator(".sn-sitemap");
  // Each poll enters the menu anew, as the failed content is asked for only at an opening. However
  // many polls it takes, the count below allows just two requests: the one that failed and the one
  // that succeeded.
  await eventually(async () => {
    await menu.dispatchEvent("mouseenter");
    return menu.textContent();
  }).toContain("行业市场");
  expect(requested(page, "sn_sitemap")).toHaveLength(2);
});

test("without the CDN the page stands, and its links work", async () => {
  marketplace.faults.set("g.orvqcdn.com", { silent: "drop" });
  const page = await openPage(home, { device: "desktop" });
  // Nothing from the CDN arrives, so the menu's content must already be in the page.
  await page.hover(".j_MyVendaro");
  await page.getByText("我的积分").waitFor();
  expect([await page.getAttribute(".sn-login", "href"), page.errors]).toEqual(["//login.lumeria.com/", []]);
});

test.each([
  ["https://www.lumeria.com/", "floor_fresh"],
  ["https://www.vendaro.com/", "g.orvqcdn.com"],
])("the first floor of %s says that its goods are missing when %s fails", async (url, where) => {
  marketplace.faults.set(where, { response: { status: 503 } });
  const page = await openPage(url, { device: "desktop" });
  const notice = page.locator(".floor-notice [role=status]").first();
  // Jumps to the end of the notice's animation, if it has one, rather than waiting until it has
  // become visible.
  await notice.evaluate((element) => element.getAnimations()[0]?.finish());
  expect([await notice.isVisible(), page.errors]).toEqual([true, []]);
});
