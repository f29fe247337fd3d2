import { describe, expect, test } from "vitest";
import { eventually, requested } from "../../../support/index.ts";
import { type Bar, openMarketplaceWithBar } from "./open-bar.ts";

const { openBar } = openMarketplaceWithBar();

const notLoaded = "Object.keys(bar.fn).filter((name) => !bar.get(name, 'load'))";

describe("the kernel", () => {
  test.each<[string, Bar, string[]]>([
    ["a blacklist that names no part", { setup: "bar.blacklist = ['fn-cart']" }, []],
    ["a blacklist", { setup: "bar.blacklist = ['fn-pad']" }, ["fn-pad"]],
    [
      "no container",
      { container: "" },
      ["fn-core", "fn-login-info", "fn-notiqo", "fn-mini-cart", "fn-site-map"],
    ],
    ["a part that throws", { setup: "bar.add('fn-notiqo', () => { throw new Error('no') })" }, []],
  ])("loads the parts, with %s", async (_, options, expected) => {
    const page = await openBar(options);
    expect(await page.evaluate(`[Object.keys(bar.fn).length, ${notLoaded}]`)).toEqual([18, expected]);
    expect(page.errors).toEqual([]);
  });

  test("calls back those who use a part, and starts once", async () => {
    const page = await openBar({
      url: "https://www.vendaro.com/bare?fn-a=latest&fn-b=1.2&xfn-tracker=1.0.3&fn-notiqo=0.0.0&fn-login=1.10.0&%zz",
    });
    const seen = await page.evaluate(`{
      const calls = [];
      bar.add("late", () => { calls.push("run"); bar.exports("late", 1) }, { own: 2 });
      bar.add("silent", () => bar.set("silent", "exports", 3));
      bar.init();
      calls.push("init");
      for (const name of ["late", "late", "silent", "silent", "unknown"])
        bar.use(name, function (same, value) { calls.push(this === bar && same === bar && value) });
      [calls, bar.get("late", "own"), bar.get("unknown"), bar.v, VNDQ.namespace("a.b") === VNDQ.a.b];
    }`);
    expect(seen).toEqual([
      ["init", "run", 1, 1, 3],
      2,
      undefined,
      { "xfn-tracker": "1.0.3", "fn-login": "1.10.0" },
      true,
    ]);
  });

  test("keeps the components' names for a day", async () => {
    const page = await openBar({ clock: "running" });
    const use = "new Promise((done) => VNDQC.use('mini-login', (_, popup) => done(typeof popup.show)))";
    const visits = [];
    for (const day of ["2015-01-05T12:00", "2015-01-05T13:00", "2015-01-06T12:00"]) {
      await page.clock.setSystemTime(day);
      await page.evaluate("delete window._vndqc_alias");
      expect(await page.evaluate(use)).toBe("function");
      const stored = await page.evaluate("Object.keys(JSON.parse(localStorage._vndqc_alias)).join()");
      visits.push([stored, requested(page, "alias.php").length]);
    }
    expect(visits).toEqual([
      ["2015-0-5", 1],
      ["2015-0-5", 1],
      ["2015-0-6", 2],
    ]);
  });

  test("follows the test environment", async () => {
    const page = await openBar({ url: "http://www.vendaro-test.com/bare", cookies: { t: "abc" } });
    const links = await page
      .locator(".seller-center a")
      .evaluateAll((all) => all.map((a) => a.getAttribute("href")));
    expect(links.slice(0, 2)).toEqual([
      "//mai.vendaro-test.com/seller_admin.htm",
      "//mai.vendaro.com/seller_admin.htm",
    ]);
    for (const part of [
      "//count.vendaro-test.com/counter6",
      "//dev.g.orvqcdn.com/vndqc/umpp/1.4.39/index.js",
      "//a.vndqcdn.com/vndq/tracker/1.0.19/",
    ])
      await eventually(() => requested(page, part)).toHaveLength(1);
  });

  test("loads differently on an old framework", async () => {
    const setup = "bar.ui.l = ['suggest']";
    const page = await openBar({ before: "TESSEL.version = '1.1.6'", setup });
    const seen = await page.evaluate(`[
      bar.get("fn-suggest", "exports").init({ date: "1" }), J_GlobalSuggestInput.form.initiative_id.value,
      bar.get("fn-login", "exports").Mini.popup(), typeof VNDQC]`);
    expect(seen).toEqual([false, "diaoding_1", undefined, "undefined"]);
    await eventually(() => requested(page, "umpp/1.4.39/index-min.js?t=")).toHaveLength(1);
    expect(requested(page, "mini-login")).toEqual([]);
  });
});

describe("the parts that act on the page", () => {
  const home = "https://www.vendaro.com/";
  test.each<[string, Bar, string | undefined]>([
    ["a nick to change", { cookies: { uc1: "blkq%3D1" } }, "//reg.vendaro.com/member/changeNick2B.jhtml?t="],
    ["the same on the home page", { cookies: { uc1: "blkq%3D1" }, url: `${home}?a=1` }, undefined],
    ["a summons", { cookies: { mt: "ci=0_0&np=x" } }, "//rules.vendaro.com/rulefaces/summon.htm?t="],
  ])("%s", async (_, options, frame) => {
    const page = await openBar(options);
    const seen =
      "[document.querySelector('.blkq-cover + .blkq-iframe')?.src, document.documentElement.style.overflow]";
    expect(await page.evaluate(seen)).toEqual(
      frame ? [expect.stringContaining(frame), "hidden"] : [undefined, ""],
    );
  });

  test.each([
    [{ appId: 1 }, "", 1],
    [{ appId: -1 }, "", 0],
    [{ appId: -1 }, "?tdog", 1],
  ])("the chat client, with %j%s", async (config, query, count) => {
    const page = await openBar({ config, url: `${home}bare${query}` });
    await page.waitForLoadState();
    expect(requested(page, "https://g.orvqcdn.com/vndqc/webchvq/1.0.19/webchvq-min.js")).toHaveLength(count);
  });

  test("the tenth Tab is reported, once", async () => {
    const page = await openBar({
      before: "sent = []; Faultline = { send: (record) => sent.push(record.category) }",
    });
    const counts = [];
    for (let presses = 1; presses <= 11; presses++) {
      await page.keyboard.press("Tab");
      counts.push(await page.evaluate("sent.length"));
    }
    expect([counts.join(""), await page.evaluate("sent")]).toEqual(["00000000011", ["www.vendaro.com/bare"]]);
  });

  test("tablets get a banner that closes, but not in the app", async () => {
    const before = "records = []; tallyx = { record: (...args) => records.push(args) }";
    const page = await openBar({ userAgent: "Android sm-t805", url: `${home}bare#top`, before });
    const frame = page.locator(".vndq-global-pad-notice iframe");
    expect(await frame.getAttribute("src")).toBe(
      `${home}market/app/site-nav-banner.php?redirect_url=${encodeURIComponent(`${home}bare`)}`,
    );
    await page.getByLabel("关闭").click();
    expect([await frame.isVisible(), await page.evaluate("records")]).toEqual([
      false,
      [["/ipadapp.141226.1", "", "url=www.vendaro.com%2Fbare", expect.stringMatching(/^H\d{8}$/)]],
    ]);
    await page.goto(`${home}bare?ttid=`);
    expect(await frame.count()).toBe(0);
  });

  test("an old browser is asked to update", async () => {
    const setup = "TESSEL.UA.ie = 7; bar.use('fn-browser-update', (_, Check) => new Check())";
    const page = await openBar({ setup });
    await page.getByText("浏览器版本过低").waitFor();
  });
});
