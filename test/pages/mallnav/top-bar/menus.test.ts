import { describe, expect, test } from "vitest";
import { jsonp } from "../../../../devserver/server/api.ts";
import type { Fault } from "../../../../devserver/server/faults.ts";
import { eventually, inTime, requested, type TestPage } from "../../../support/index.ts";
import { type Bar, openMarketplaceWithBar, openMenu } from "./open-bar.ts";

const { marketplace, openBar, fillCart } = openMarketplaceWithBar();

const openMenus = (page: TestPage) =>
  page
    .locator(".menu-hover, .menu-click")
    .evaluateAll((all) => all.map((menu) => menu.querySelector("button")?.ariaLabel));

function respond(host: string, path: string, response: unknown) {
  marketplace.addRoute({ host, path, handle: ({ query }) => jsonp(query.callback, response) });
}

describe("the menus", () => {
  test.each<[string, Bar, string, string]>([
    [
      "a guest",
      {},
      "亲，请登录 免费注册,手机逛Vendaro,",
      "Vendaro网首页,我的Vendaro,购物车0,收藏夹,商品分类,|,卖家中心,联系客服,网站导航",
    ],
    ["a guest's phone", { device: "iphone" }, ",亲，请登录 免费注册,", "|,联系客服,网站导航"],
    [
      "the page's lists",
      { setup: "bar.ui = { l: [{ tpl: '<li>own</li>' }, 'toString'], r: ['guide'] }" },
      "own",
      "Vendaro网首页,商品分类",
    ],
  ])("for %s", async (_, options, left, right) => {
    const page = await openBar(options);
    const heads = (id: string) =>
      page
        .locator(`#${id} > li`)
        .evaluateAll((all) =>
          all
            .map((item) =>
              (item.querySelector(".menu-hd") ?? item).textContent.replace(/[\ue600-\ue605]/g, ""),
            )
            .join(),
        );
    expect([await heads("J_SiteNavBdL"), await heads("J_SiteNavBdR")]).toEqual([left, right]);
  });

  test("open 200 ms after the pointer has come to rest", async () => {
    const page = await openBar({ clock: "paused" });
    const seen = [];
    for (const [selector, ms] of [
      [".my-vendaro", 199],
      [".favorite", 199],
      [".favorite a", 1],
      ["#content", 200],
    ] as const) {
      await page.locator(selector).first().hover();
      await page.clock.runFor(ms);
      seen.push(await openMenus(page));
    }
    expect(seen).toEqual([[], [], ["收藏夹菜单"], []]);
  });

  test("toggle by tap", async () => {
    const page = await openBar({ device: "iphone", isMember: true });
    const seen = [];
    for (const selector of [".favorite a", ".login-info img", ".login-info img", ".favorite a", "#content"]) {
      await page.locator(selector).first().tap();
      seen.push((await openMenus(page)).join());
    }
    expect(seen).toEqual(["收藏夹菜单", "账号菜单", "", "收藏夹菜单", ""]);
    expect(page.url()).toContain("/bare");
  });

  test("work by keyboard", async () => {
    const page = await openBar();
    await page.locator(".favorite a").first().focus();
    const seen = [];
    for (const key of ["ArrowDown", "Escape", "Space", "Enter", "Enter", "Tab", "Tab", "Tab"]) {
      await page.keyboard.press(key);
      seen.push(await page.getByLabel("收藏夹菜单").getAttribute("aria-expanded"));
    }
    expect(seen.join()).toBe("true,false,true,false,true,true,true,false");
  });
});

describe("the member's menu", () => {
  test.each<[Bar, string]>([
    [
      { url: "https://www.vendaro.com/member/login.jhtml" },
      "https://login.vendaro.com/member/login.jhtml?f=top&redirectURL=",
    ],
    [
      { url: "https://www.vendaro.com/a?/member/login.jhtml" },
      `https://login.vendaro.com/member/login.jhtml?f=top&redirectURL=${encodeURIComponent("https://www.vendaro.com/a?/member/login.jhtml")}`,
    ],
    [
      { url: "https://www.vendaro.com/member/login.jhtml?redirectURL=%2Fitem" },
      `https://login.vendaro.com/member/login.jhtml?f=top&redirectURL=${encodeURIComponent("https://www.vendaro.com/member/login.jhtml?redirectURL=%2Fitem")}`,
    ],
    [
      { setup: "bar.writeLoginInfo({ loginUrl: '/in#x', redirectUrl: '/a?b' })" },
      "/in?redirectURL=%2Fa%3Fb#x",
    ],
  ])("the login link, with %j", async (options, url) => {
    const page = await openBar(options);
    expect(await page.getByText("亲，请登录").getAttribute("href")).toBe(url);
  });

  test.each([
    ["7", 2, "立刻激活我的身份"],
    ["0", 2, "新手购物入门教学快去领新人礼金!"],
    ["-1", 0, "新手购物入门教学快去领新人礼金!"],
    ["x", 0, "查看我的会员特权"],
  ])("with the tag %s", async (tag, badges, lines) => {
    const page = await openBar({ isMember: true, cookies: { uc1: `tag=${tag}` } });
    expect([await page.locator(".vip-icon").count(), await page.locator(".user-info").textContent()]).toEqual(
      [badges, `账号管理|退出${lines}`],
    );
  });

  test("pages through the privileges, which are text", async () => {
    const privilege = { privilegeName: "阶梯<i>券", privilegeUrl: "javascript:alert(1)", occurDays: -3 };
    const data = {
      isLogin: true,
      userLevel: 0,
      prestiv: true,
      privilegeSize: 9,
      privileges: Array(9).fill(privilege),
    };
    respond("vip.vendaro.com", "/ajax/getUserPrivilegeCard.do", { code: 1, status: true, data });
    const page = await openBar({ isMember: true, cookies: { _nk_: "A\\u4e2d" } });
    expect(requested(page, "getUserPrivilegeCard")).toEqual([]);
    await page.hover(".login-info-nick");
    await page.locator(".user-privilege-coming", { hasText: "距离<i>券开始还剩3天！" }).waitFor();
    const offsets = [];
    for (const side of "LRRRL") {
      await page.locator(`#J_Arrow${side}`).dispatchEvent("click");
      offsets.push(await page.evaluate("parseInt(J_UserMedalCont.style.left)"));
    }
    expect(offsets).toEqual([0, -220, -440, -440, -220]);
    expect(await page.locator("#J_UserPrivilegeCount").textContent()).toBe("我可尊享9项特权");
    expect(await page.locator(".vip-icon-0, .prestiv-icon, [href^=javascript]").count()).toBe(2);
    expect(requested(page, "userNick=a%d6%d0&width=80")).toHaveLength(1);
  });

  test("hides the medals when the session has ended", async () => {
    const page = await openBar({ cookies: { lgc: "ann" } });
    await openMenu(page, "#J_LoginInfo");
    await page.locator("#J_UserMedal").waitFor({ state: "hidden" });
  });
});

describe("the cart", () => {
  const countOf = (page: TestPage) => page.locator("#J_MiniCartNum").textContent();

  test.each<[string, Bar, string, string[]]>([
    ["a new guest", {}, "0", []],
    ["a guest's cookie", { cookies: { t: "abc", mt: "ci%3D3_0" } }, "3", []],
    [
      "a member with a guest's cookie",
      { isMember: true, cookies: { mt: "ci=3_0" } },
      "2",
      ["top_cart_quantity"],
    ],
    [
      "a member's cookie",
      { isMember: true, cookies: { mt: "cp=1%26amp%3Bci=4_1" }, before: "userCookie = { version: '2' }" },
      "4",
      [],
    ],
    ["a known guest", { cookies: { t: "abc", mt: "%E0%A4%A" } }, "0", ["counter6"]],
  ])("counts for %s", async (_, options, count, services) => {
    const page = await openBar(options);
    expect(await countOf(page)).toBe(count);
    expect(["top_cart_quantity", "counter6"].filter((part) => requested(page, part).length)).toEqual(
      services,
    );
  });

  test("keeps the counter's number", async () => {
    respond("count.vndqcdn.com", "/counter6", { TCART_234_abc_q: 5 });
    const page = await openBar({ cookies: { t: "abc", mt: "cp=7&x=1" } });
    expect([await countOf(page), await page.evaluate("bar.util.getCookie('mt')")]).toEqual([
      "5",
      "ci=5_0&cp=7",
    ]);
  });

  test.each<[string, Bar, number]>([
    ["it is switched off", { cookies: { lgc: "ann" } }, 0],
    ["the page has no panel", { config: { appId: "19" } }, 1],
  ])("stays closed when %s", async (_, options, counts) => {
    const page = await openBar(options);
    await page.locator("#mc-menu-hd").waitFor();
    await page.evaluate("bar.setCartNum(3)");
    const seen = [await openMenu(page, "#J_MiniCart"), await page.locator("#J_MiniCartNum").count()];
    expect(seen).toEqual([false, counts]);
  });

  test("shows its lines, also when the count comes after the panel", async () => {
    const release = marketplace.faults.hold("top_cart_quantity");
    const page = await openBar({ isMember: true, url: "https://www.vendaro.com/bare?fn-mini-cart=0.0.2" });
    await openMenu(page, "#J_MiniCart");
    await page.locator(".mini-cart-closed").waitFor({ state: "attached" });
    release();
    await page.locator("#J_MiniCart").getByText("赣南脐橙").waitFor();
    expect(requested(page, "/vndq/mini-cart/0.0.2/index-min.js")).toHaveLength(1);
  });

  test("counts again on a page that the browser has kept while goods were added", async () => {
    const page = await openBar({ isMember: true });
    await eventually(() => countOf(page)).toBe("2");
    fillCart("ann", 3);
    await page.evaluate('dispatchEvent(new PageTransitionEvent("pageshow", { persisted: true }))');
    await eventually(() => countOf(page)).toBe("3");
  });

  test("drops a count that was asked for before the visitor changed", async () => {
    const release = marketplace.faults.hold("top_cart_quantity");
    const page = await openBar({ isMember: true });
    await page.context().clearCookies();
    await page.evaluate("bar.reload()");
    const response = page.waitForResponse(/top_cart_quantity/);
    release();
    await (await response).finished();
    await page.evaluate("new Promise((done) => bar.util.jsonp('//count.vendaro.com/counter6', done))");
    expect(await countOf(page)).toBe("0");
  });
});

describe("the content", () => {
  test("messages are drawn at each opening; the site map and the stroll count are fetched once", async () => {
    const page = await openBar({ isMember: true });
    await page.locator(".J_Notiqo_Logo_Unread", { hasText: "3" }).waitFor();
    for (let round = 0; round < 2; round++) {
      for (const menu of ["#J_Notiqo .J_Menu", "#J_SiteMap"]) expect(await openMenu(page, menu)).toBe(true);
      await page.locator(".J_MenuMyVendaro").dispatchEvent("mouseover");
    }
    await eventually(() => page.locator(".J_WandroCount").textContent()).toBe("5");
    const parts = [
      "messages.do",
      "site-map-ajax",
      "dynamic.json",
      "??umpp/1.4.39/index-min.js,notiqo/3.4.2/",
    ];
    expect(parts.map((part) => requested(page, part).length)).toEqual([3, 1, 1, 1]);
  });

  test.each<Fault>([{ response: { status: 503 } }, { silent: "hang" }])(
    "a menu whose content meets with %j asks for it again at a later opening",
    async (fault) => {
      const menus = [
        ["#J_SiteMap", "site-map-ajax", "主题市场"],
        ["#J_MiniCart", "/mini-cart/", "查看我的购物车"],
        ["#J_Notiqo .J_Menu", "notiqo/3.4.2/", "全部标为已读"],
      ] as const;
      for (const [, part] of menus) marketplace.faults.set(part, { ...fault, times: 1 });
      const page = await openBar({ isMember: true, clock: "running" });
      await page.locator("#J_MiniCartNum").waitFor();
      for (const [menu, part, text] of menus) {
        await inTime(page, async () => {
          await openMenu(page, menu);
          return page.locator(menu).textContent();
        }).toContain(text);
        expect(requested(page, part)).toHaveLength(2);
      }
    },
  );

  test("a message centre that has failed is asked for once, however often its menu opens meanwhile", async () => {
    marketplace.faults.set("notiqo/3.4.2/", { response: { status: 503 }, times: 1 });
    const release = marketplace.faults.hold("notiqo/3.4.2/index-min.js?t=");
    const page = await openBar({ isMember: true });
    const open = () => openMenu(page, "#J_Notiqo .J_Menu");
    await eventually(open).toBe(true);
    await open();
    release();
    await page.locator("#J_Notiqo").getByText("全部标为已读").waitFor();
    expect(requested(page, "notiqo/3.4.2/")).toHaveLength(2);
  });

  test("a cart panel that comes after the menu has given it up shows all the same", async () => {
    const release = marketplace.faults.hold("/mini-cart/");
    // All that a page's framework promises is to call back.
    const before = "{ const { getScript } = TESSEL; TESSEL.getScript = (...all) => void getScript(...all) }";
    const page = await openBar({ isMember: true, clock: "running", before });
    await page.locator("#J_MiniCartNum").waitFor();
    await openMenu(page, "#J_MiniCart");
    await page.clock.fastForward(10_000);
    release();
    await page.locator("#J_MiniCart").getByText("查看我的购物车").waitFor();
  });

  test("the site map stays within a window that has become narrower", async () => {
    const page = await openBar();
    await openMenu(page, "#J_SiteMap");
    const column = page.locator("#J_SiteMapBd .mod-wrap").first();
    await column.waitFor();
    await page.setViewportSize({ width: 1030, height: 700 });
    expect((await column.boundingBox())?.x).toBeGreaterThan(0);
  });

  test.each([
    [1189, "", 0, 0],
    [1190, "", 1, 1],
    [1190, "(,/bare$", 1, 1],
    [1190, "/other", 1, 0],
  ])("the seasonal slot in a bar of %i px, for the pages '%s'", async (width, list, requests, pictures) => {
    respond("content.vendaro.com", "/go/rgn/global/weekend.php", {
      status: true,
      list,
      data: { img1: "data:,1" },
    });
    const page = await openBar({
      url: "https://www.vendaro.com/bare?a",
      setup: `J_SiteNavBd.style.width = "${width}px"`,
    });
    await page.waitForLoadState();
    expect([requested(page, "weekend.php").length, await page.locator("#J_WeekendImg").count()]).toEqual([
      requests,
      pictures,
    ]);
  });

  test("the side bar shows unless the service or the page objects", async () => {
    const page = await openBar();
    const show = (appId: number) =>
      page.evaluate(`new Promise((done) => {
        g_config.appId = ${appId};
        bar.plugin.showSideBar({ blackList: ["top"], success: () => done(document.querySelector("aside").textContent), error: () => done("error") });
      })`);
    expect([await show(19), await show(1)]).toEqual(["error", "购物车"]);
    for (const [version, requests] of [
      ["../../other", 0],
      ["1.1-beta", 1],
    ] as const) {
      respond("content.vendaro.com", "/go/rgn/vndq-fp/2014/vndqar.php", { show: true, version });
      expect([await show(1), requested(page, version).length], version).toEqual(["error", requests]);
    }
  });
});
