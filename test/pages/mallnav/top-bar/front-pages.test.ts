/*
 * Runs the navigation of the front pages against the local marketplace: the PC page's bar with its
 * sign-in, cart, region and search, and the phone toolbar. Carts are filled by nick before the
 * member signs in, and the counts then show up in the bar. Held or failing services check that the
 * page stands without them and that late answers still count. The toolbar is tested both within a
 * whole page and mounted alone on a bare one, where its props and the user agent can vary.
 */
import { describe, expect, test } from "vitest";
import { eventually, inTime, requested, userAgents } from "../../../support/index.ts";
import { openMarketplaceWithBar } from "./open-bar.ts";

const { marketplace, openPage, openBarePage, fillCart } = openMarketplaceWithBar();

describe("the PC page", () => {
  const home = "https://www.vendaro.com/";
  const desktop = { device: "desktop" } as const;

  test("signing in greets by nick and counts the cart that the mall counts too; signing out invites again", async () => {
    // The sign-in form is sent below without filling in an account, and the bar then greets this
    // nick, so the cart has to be filled under it.
    fillCart("暖冬小站", 2);
    const page = await openPage(home, desktop);
    await page.getByText("亲，请登录").click();
    await page.getByRole("button", { name: "登录" }).click();
    await page.locator("#J_MiniCartNum", { hasText: "2" }).waitFor();
    await page.goto("https://www.lumeria.com/");
    await page.locator(".mc-count", { hasText: "2" }).waitFor();
    await page.goto(home);
    await page.locator(".login-info-nick", { hasText: "暖冬小站" }).hover();
    await page.getByText("退出").click();
    await page.getByText("亲，请登录").waitFor();
    expect(page.errors).toEqual([]);
  });

  test("the popup rebuilds the bar for another member only", async () => {
    const page = await openPage(home, desktop);
    async function signInAs(nick: string) {
      // Keeps the present cart element, which the browser exposes as a global by its id. If the
      // bar is rebuilt, the same id names a new element and the comparison below gives true. A
      // reload would lose the variable.
      await page.evaluate("window.before = J_MiniCart");
      await page.click("#sign-in");
      const frame = page.frameLocator("dialog iframe");
      await frame.getByLabel("账号").fill(nick);
      await frame.getByRole("button").click();
      await page.locator("dialog").waitFor({ state: "hidden" });
      return [
        await page.locator(".login-info-nick").textContent(),
        await page.evaluate("before !== J_MiniCart"),
      ];
    }
    async function seeSiteMap() {
      await page.hover("#J_SiteMap");
      await page.getByText("主题市场").waitFor();
      await page.getByAltText("限时活动").waitFor();
    }
    fillCart("bob", 3);
    await seeSiteMap();
    // The first sign-in changes the member and rebuilds the bar, the second names the same member
    // and must leave it alone, and bob is another again. The angle brackets are dropped from the
    // nick, so "<b>ann" is greeted as "bann".
    expect(await signInAs("<b>ann")).toEqual(["bann", true]);
    expect(await signInAs("<b>ann")).toEqual(["bann", false]);
    expect(await signInAs("bob")).toEqual(["bob", true]);
    await page.locator("#J_MiniCartNum", { hasText: "3" }).waitFor();
    await page.locator(".J_Notiqo_Logo_Unread", { hasText: "3" }).waitFor();
    await page.hover(".J_MenuMyVendaro");
    await page.locator(".J_WandroCount", { hasText: /\d/ }).waitFor();
    // Repeated after the rebuilds, because the new bar's menu has to open and fill just as the
    // first one did.
    await seeSiteMap();
    expect(page.errors).toEqual([]);
  });

  test("a page that the browser has kept greets who has signed in or out since", async () => {
    const page = await openPage(home, desktop);
    await page.getByText("亲，请登录").waitFor();
    // Imitates a return from the back/forward cache: the cookies change while the page is away,
    // and a persisted pageshow event is all that it hears. An empty nick also empties _l_g_, since
    // "" && 1 is "", while "ann" gives 1.
    const comeBackAs = (nick: string) =>
      page.evaluate(`document.cookie = "_w_vndq_nick=${nick}"; document.cookie = "_nk_=${nick}"; document.cookie = "_l_g_=${nick && 1}";
        dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }))`);
    await comeBackAs("ann");
    await page.locator(".login-info-nick", { hasText: "ann" }).waitFor();
    await page.getByText("Hi，ann").waitFor();
    await comeBackAs("");
    await page.getByText("亲，请登录").waitFor();
    await page.getByText("Hi，你好").waitFor();
  });

  test("a sign-in popup that fails or hangs gives way to the sign-in page, which leads back", async () => {
    // The first popup request is refused with a 503, and the second waits on a promise that never
    // resolves, so only a time limit in the page can end it.
    for (const fault of [{ response: { status: 503 } }, { until: new Promise<void>(() => {}) }]) {
      marketplace.faults.set("mini-login", fault);
      const page = await openPage(home, { ...desktop, clock: "running" });
      await page.getByText("亲，请登录").waitFor();
      await page.click("#sign-in");
      // A page's locators don't look into iframes, so a field in the popup wouldn't count. One
      // match means that the sign-in page itself is showing.
      await inTime(page, () => page.getByLabel("账号").count()).toBe(1);
      await page.getByLabel("账号").fill("ann");
      await page.getByRole("button", { name: "登录" }).click();
      await page.getByText("Hi，ann").waitFor();
    }
  });

  test("a long nick leaves the bar within 1024 pixels", async () => {
    // The cookie holds the escapes as text, a backslash, u and four digits each, which stand for
    // 25 wide characters.
    const cookies = { lgc: "\\u51ac".repeat(25), uc1: "tag=3" };
    const page = await openPage(home, { ...desktop, viewport: { width: 1024, height: 700 }, cookies });
    const left = await page.locator("#J_SiteNavBdL .mobile").boundingBox();
    const right = await page.locator("#J_SiteNavBdR").boundingBox();
    // The two halves may touch, and one pixel is allowed for fractional widths.
    expect(left!.x + left!.width).toBeLessThanOrEqual(right!.x + 1);
    expect(await page.evaluate("document.documentElement.scrollWidth")).toBe(1024);
  });

  test("the region stays, and a suggestion leads to the search", async () => {
    const page = await openPage(home, desktop);
    await page.hover("#J_SiteMap");
    await page.getByText("新加坡").click();
    await page.locator("#region", { hasText: "新加坡" }).waitFor();
    await page.getByText("暖冬大促进行中").waitFor();
    await page.locator(".search-menu").waitFor({ state: "attached" });
    await page.fill("#q", "脐橙");
    await page.locator(".search-menu").getByText("赣南脐橙").first().click();
    await page.waitForURL(/s\.vendaro\.com\/search\?q=.+&initiative_id=diaoding_\d{8}/);
  });

  test("the bar stands with silent services and broken cookies, and the goods don't wait for it", async () => {
    // These services are never released, so the bar has to come up without any answer from them.
    // Only global.js is let go, after the goods have appeared without it.
    for (const part of ["/go/rgn/global/", "cart.vendaro.com", "/vndqc/", "vip.vendaro.com"])
      marketplace.faults.hold(part);
    const release = marketplace.faults.hold("global.js");
    const cookies = { _l_g_: "%", _nk_: "%D6%D0<i>", uc1: "%zz", mt: "%" };
    const page = await openPage(home, { ...desktop, cookies, waitUntil: "domcontentloaded" });
    await page.locator(".goods-grid").waitFor();
    release();
    // The nick cookie was "%D6%D0<i>". Its percent signs and angle brackets are gone, and the rest
    // is shown undecoded.
    await page.locator(".login-info-nick", { hasText: "D6D0i" }).hover();
    await page.getByText("退出").waitFor();
    expect(page.errors).toEqual([]);
  });

  test("goods that come late still take their place", async () => {
    const release = marketplace.faults.hold("home/goods.php");
    const page = await openPage(home, { ...desktop, clock: "running", waitUntil: "domcontentloaded" });
    // The request must be on its way before the clock jumps. The 30 seconds then pass while the
    // answer is outstanding, and the goods must still be placed when it comes.
    await eventually(() => requested(page, "home/goods.php")).toHaveLength(1);
    await page.clock.fastForward(30_000);
    release();
    await page.locator(".goods-grid").waitFor();
  });
});

describe("the phone toolbar", () => {
  test("leads back to the top, and to the cart by way of the sign-in", async () => {
    fillCart("暖冬小站", 1);
    const page = await openPage("https://main.m.vendaro.com/", { device: "android" });
    await page.locator(".goods-grid").waitFor();
    await page.getByLabel("首页").waitFor();
    await page.evaluate("scrollTo(0, innerHeight * 1.5)");
    await page.getByLabel("回到顶部").tap();
    await eventually(() => page.evaluate("scrollY")).toBe(0);
    await page.getByText("购物车").tap();
    await page.getByRole("button", { name: "登录" }).tap();
    await page.getByText("赣南脐橙").waitFor();
    // Looks through all the requests, because the sign-in comes between the tap and the cart.
    expect(page.requestedUrls.join()).toMatch(/cartFrom=vendaro_client&spm=a215s\.7406091\.toolbar\./);
  });

  const modules = ["@orvq/vyxa-components/index", "@orvq/pcom-vndq-toolbar/index"];
  // The braces keep the constants inside a block, so that they don't become globals of the page.
  // The components module has to come first in modules, as h and render are taken from it.
  const mount = (props: object) => `{
    const [{ h, render }, toolbar] = ${JSON.stringify(modules)}.map((id) => modules[id]);
    render(h(toolbar.default, ${JSON.stringify(props)}), document.body);
  }`;

  // The expected text lists the links without slashes and domain, so //main.m.vendaro.com/ becomes
  // main.m/, and a star marks the selected tab. With index 1 hidden two links remain: curTab 1
  // then selects the second of them, and curTab 2 selects neither.
  test.each([
    ["main.m", { hideIndex: [1], curTab: 1 }, "", "main.m/ main.m/myvendaro/index.html*"],
    [
      "main.m",
      { h5UrlSwitch: [1, 2, 4] },
      "",
      "h5.m/mlapp/cart.html?pds=cart%23h%23vnrojia h5.m/mlapp/olist.html",
    ],
    [
      "main.wapa",
      { newHome: true, curTab: 2, hideIndex: [1] },
      "OrvqApp(VNDQ-MINI/1)",
      "wapa/ main.wapa/mini/myvendaro/index.html",
    ],
  ])("on %s with %j %s", async (host, props, userAgent, expected) => {
    const page = await openBarePage({ url: `https://${host}.vendaro.com/bare`, modules, userAgent });
    await page.evaluate(mount(props));
    const tabs = await page
      .locator("a.tab")
      .evaluateAll((all) =>
        all.map(
          (tab) => tab.getAttribute("href") + (tab.querySelector("[class$=-fill] + .selected") ? "*" : ""),
        ),
      );
    expect(tabs.join(" ").replace(/\/\/|\.vendaro\.com/g, "")).toBe(expected);
  });

  test("leads back to the top from where a returning visitor starts", async () => {
    const page = await openBarePage({ modules, body: '<p style="height:5000px">' });
    // Scrolls before the toolbar exists and lets a frame pass, so the toolbar can't count on a
    // scroll event and has to read the position when it is mounted.
    await page.evaluate(`scrollTo(0, 3000), new Promise(requestAnimationFrame)`);
    await page.evaluate(mount({}));
    await page.getByLabel("回到顶部").click();
    await eventually(() => page.evaluate("scrollY")).toBe(0);
  });

  test("asks the logger for the URL inside WeChat", async () => {
    // The stub turns the URL it is given into a fragment, so the click stays on the page and the
    // address shows what the logger was asked for.
    const before = "tallyx = { getJumpLink: (url) => '#' + url }";
    const page = await openBarePage({ modules, before, userAgent: `${userAgents.android} MicroMessenger` });
    await page.evaluate(mount({}));
    await page.getByText("我的Vendaro").click();
    await page.waitForURL(/#\/\/main\.m\.vendaro\.com\/myvendaro/);
  });
});
