import { expect, test } from "vitest";
import { siteApmProjectId } from "../../../src/shared/settings/site-analytics.ts";
import { type BarePage, eventually, openMarketplace, type TestPage } from "../../support/index.ts";

const { marketplace, openBarePage, gotoBarePage, waitForRecords } = openMarketplace();

const site = "https://www.statlynx.com/bare";
const appKey = "0123456789abcdef01234567";
const allOff = ["apm", "baidu", "sem", "qennik", "statora"].map((name) => `disable-${name}="Y"`).join(" ");

const withLoader = (attributes: string, body = ""): BarePage => ({
  url: site,
  head: "<title>Reports</title>",
  body: ({ scripts }) =>
    `${body}<script id="stlqa-signature-not-to-change" src="${scripts("site-analytics", "link-clicks")}" ${attributes}></script>`,
});

const events = (name: string) =>
  marketplace.records
    .find({ host: "log.statlynx.com" })
    .map(({ body }) => JSON.parse(body))
    .filter(({ event }) => event === name);

async function waitForEvent(name: string, count = 1) {
  await eventually(() => events(name)).toHaveLength(count);
  return events(name)[count - 1];
}

/** The arguments of the records that wait for the SDK, from the one after the self-check on. */
const queuedRecords = (page: TestPage) =>
  page.evaluate(`statora_queue.filter((c) => c.action == "statora.record").map((c) => c.arguments).slice(1)`);

test("with the built-in configuration all scripts start, once, and the SDK comes last", async () => {
  const release = marketplace.faults.hold("sdk.statlynx.com");
  const page = await openBarePage({
    url: `${site}?utm_source=mail&utm_term=`,
    cookies: { stlqplus_browzo_loginid: "mei%40x", fake_login_token: "", cn_1234567890_vantri: "old" },
    scripts: ["site-analytics", "link-clicks"],
    body: ({ scripts }) => `<script src="${scripts("site-analytics", "link-clicks")}"></script>
      <a href="#top" class="logo"><img src="data:," alt="" width="20" height="20">Home</a>`,
    waitUntil: "domcontentloaded",
  });
  const calls = await waitForRecords({ path: "/calls" }, 5);
  expect(calls.map(({ host, body }) => `${host} ${JSON.parse(body).command}`).sort()).toEqual([
    "ads.webtally.com loaded",
    expect.stringMatching(/^ads.webtally.com production,\w{26}$/),
    "hm.webtally.com _trackEvent,stlq_self_check,小于等于ie8_命中爬虫,NN",
    "hm.webtally.com loaded",
    "s.qennik.com loaded",
  ]);
  await page.evaluate('vantri.register({ plan: "pro" })');
  release();
  expect(await waitForEvent("stlq_self_check")).toMatchObject({ kind: "CLK", hit_vndq_beacon: "N" });
  expect(await waitForEvent("pv")).toMatchObject({
    ...{ user: "mei@x", stlq_user_id: "mei@x", is_fake_login: "Y", common_is_spider_hit: "N", plan: "pro" },
    ...{
      utm_source: "mail",
      utm_source_time: expect.any(Number),
      finger_print: expect.stringMatching(/^\w{32}$/),
    },
  });

  await page.locator("img").click();
  expect(await waitForEvent("stlq_auto_link_track")).toMatchObject({
    ...{ aLink: `${site}?utm_source=mail&utm_term=#top`, aText: "Home", aClass: "logo" },
    ...{ targetTagName: "IMG", targetSrc: "data:,", targetText: "" },
  });
  await eventually(() => marketplace.records.find({ path: "/apm_web_logs" })[0]?.entries[0]).toMatchObject({
    pid: siteApmProjectId,
  });
  expect(await page.evaluate("document.cookie")).not.toContain("cn_1234567890");
  expect(page.errors).toEqual([]);

  // The next page knows the campaign and the device.
  await gotoBarePage(page, { url: site, scripts: ["site-analytics"] });
  const { utm_source, utm_source_time, finger_print } = events("pv")[0];
  expect(await waitForEvent("pv", 2)).toMatchObject({ utm_source, utm_source_time, finger_print });
});

test("a configured single-page application sends its page views, and checks for an ad blocker", async () => {
  const ads =
    '<a href="//go.statlynxads.com/1">Ad</a><a href="//go.statlynxads.com/2" hidden>Ad</a><a href="/">Own</a>';
  const attributes = `data-vantri-siteid="7" disable-auto-pv="true" ${allOff.replace('disable-statora="Y"', "")}`;
  const page = await openBarePage({ ...withLoader(attributes, ads), clock: "paused" });
  await page.evaluate(`history.pushState(null, "", "/apps/${appKey}/users")`);
  const expected = { site_id: "7", stlq_page_title_g: "Reports", disable_baidu: "Y", appkey_g: appKey };
  expect(await waitForEvent("spa-auto-pv")).toMatchObject(expected);
  await page.goBack();
  expect(await waitForEvent("spa-auto-pv", 2)).toMatchObject({ appkey_g: "" });
  await page.clock.runFor(1000);
  expect(await waitForEvent("ad_block_check")).toMatchObject({ ad_dom_list: 2, ad_block_dom_count: 1 });
  expect(events("pv")).toEqual([]);
  expect(page.requestedUrls.filter((url) => /kelvapm|webtally|qennik/.test(url))).toEqual([]);
});

test("the stub mirrors its calls; a facade assigned later is called too, and never wrapped twice", async () => {
  const body = '<script>window.vantri = [["identify", "mei"]]</script><b class="buy">Buy</b>';
  const page = await openBarePage({ ...withLoader(allOff, body), clock: "paused" });
  await page.evaluate(`calls = []; vantri = window.vantri || []; vantri.track = null;
    vantri.track("buy", { n: 1 }, () => calls.push("done"));
    vantri.track_links(".buy", "link", { n: 2 });
    vantri.track_links(".buy", "link", { n: 2 });
    vantri.track_forms("form", "sent", { n: 3 });
    vantri.people.set({ age: 3 }); vantri.init("t", {}, "shop")`);
  await page.getByText("Buy").click();
  await page.clock.runFor(100);
  expect(await page.evaluate("[...vantri].map(([name]) => name)")).toEqual([
    "identify",
    "register",
    "track_forms",
  ]);
  expect(await page.evaluate('[vantri + "", vantri.shop.people + "", vantri.people[0]]')).toEqual([
    "vantri (stub)",
    "vantri.shop.people (stub)",
    ["set", { age: 3 }],
  ]);

  await page.evaluate(
    'vantri = { track: (...args) => calls.push(args.slice(0, 2)) }; vantri.track("late", "x")',
  );
  const marked = { trigger_by_vt2st: "Y" };
  expect(await page.evaluate("calls")).toEqual(["done", ["late", marked]]);
  const form = { selectors: "form", vantri_event_name: "sent", properties: '{"n":3}', callback: "noop" };
  expect(await queuedRecords(page)).toEqual([
    ["buy", "CLK", { n: 1 }, "POST"],
    ["track_links_call_stat", "OTHER", { selectors: ".buy", vantri_event_name: "link" }, "POST"],
    ["track_forms_call_stat", "OTHER", { ...form, track_forms_count: 0 }, "POST"],
    ["link", "CLK", { n: 2 }, "POST"],
    ["late", "CLK", marked, "POST"],
  ]);
});

test("what the SDK or a facade throws does not reach the page", async () => {
  const page = await openBarePage(withLoader(allOff.replace('disable-statora="Y"', "")));
  await waitForEvent("pv");
  await page.evaluate(`const circle = {}; circle.self = circle; vantri.track("unwritable", circle);
    const unreadable = { get x() { throw new Error("broken") } };
    vantri.register(unreadable);
    vantri = { track() { throw new Error("broken") } }; vantri.track("buy", unreadable)`);
  await waitForEvent("buy");
  expect(page.errors).toEqual([]);
});

test("as a module it records resource timings where the URL names the one site, and errors of the APM SDK", async () => {
  const id = "@orvq/site-analytics/index";
  const head = `<script id="stlqa-signature-not-to-change" ${allOff}></script>`;
  const page = await openBarePage({
    url: "https://www.statlynx.com/bare?to=community.statlynx.com",
    head,
    modules: [id],
  });
  await page.evaluate(`modules["${id}"].trackEvent("read", {});
    for (const stack of ["at page.js", "at _successHandler"])
      dispatchEvent(new ErrorEvent("error", { message: "broke", error: { name: "TypeError", stack } }))`);
  const records: unknown[][] = await page.evaluate("statora_queue.map((command) => command.arguments)");
  const named = (logkey: string) => records.filter(([name]) => name === logkey).map(([, , gokey]) => gokey);
  expect(named("kelvapm.res")[0]).toMatchObject({ name: expect.stringContaining("rozadere") });
  expect(named("kelvapm.error")).toEqual([
    { stack: "at _successHandler", catch: "N", name: "TypeError", msg: "broke" },
  ]);
  expect(named("read")).toEqual([{}]);
});
