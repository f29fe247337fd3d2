/*
 * Checks in a browser how the country module settles on a region and shares it between calls.
 * Cookies, page globals, the app's bridge and server faults are arranged first, and decide which
 * source can answer a call. The tests then compare the answer, the look-ups sent and the mall's
 * cookie, which is polled so that nothing depends on its being written by the time a call returns.
 */
import { expect, test } from "vitest";
import { Whereabouts } from "../../../devserver/services/region/service.ts";
import { eventually, openMarketplace, requested, type TestPage } from "../../support/index.ts";

const { marketplace, openBarePage } = openMarketplace();
const id = "@orvq/mui-country-location/index";
const home = { country_id: "CN", countryCode: 1, countryName: "中国大陆", cookie: "CN_zh-CN_CNY_156" };

const open = (options?: Parameters<typeof openBarePage>[0]) =>
  openBarePage({ url: "https://pages.lumeria.com/act", modules: [id], ...options });
const getRegion = (page: TestPage, options = {}) =>
  page.evaluate(`modules["${id}"](${JSON.stringify(options)})`);
const lookups = (page: TestPage) => requested(page, "getipinfo");
const mallCookie = (page: TestPage) => page.evaluate("decodeURIComponent(document.cookie)");

// %7C is an encoded bar, so the first value reads HK|zh-TW|HKD|344. The second has plain bars
// inside quotes. The last two can't be percent-decoded, one being a UTF-8 sequence cut short and
// the other a lone percent sign, and must give the home region.
test.each([
  ["HK%7Czh-TW%7CHKD%7C344", { country_id: "HK", countryCode: 810000, _cacheLevel: "hngCookie" }],
  ['"FR|fr"', { country_id: "FR", countryCode: 999999, countryName: "全球" }],
  ["HK%E0%A4", home],
  ["100%", home],
])("the cookie %s", async (hng, region) => {
  expect(await getRegion(await open({ cookies: { hng } }), { ipSwitch: false })).toMatchObject(region);
});

test("the page's region counts when asked for, holds from then on, and reaches the mall's cookie", async () => {
  const page = await open({ before: 'g_config = { regionID: "TW" }' });
  expect(await getRegion(page, { ipSwitch: false })).toEqual(home);
  await getRegion(page, { regionIDSwitch: true });
  expect(await getRegion(page)).toMatchObject({ country_id: "TW", _cacheLevel: "zvh_reginID" });
  await eventually(() => mallCookie(page)).toBe("hng=TW|zh-TW|TWD|158");
  expect([lookups(page), page.errors]).toEqual([[], []]);
});

test("calls share one IP lookup; after one that failed, the next call asks again", async () => {
  marketplace.state(Whereabouts).countryId = "DE";
  marketplace.faults.set("getipinfo", { silent: "hang", times: 1 });
  const page = await open({ clock: "paused" });
  const both = page.evaluate(`Promise.all([modules["${id}"](), modules["${id}"]()])`);
  // The fault leaves the list once a request has used it up. Running the paused clock before that
  // could come ahead of the request.
  await eventually(() => marketplace.faults.list).toEqual({});
  await page.clock.runFor(1000);
  expect([await both, lookups(page).length]).toEqual([[home, home], 1]);
  // The browser holds a request back while one for the same URL hangs.
  await page.route(/getipinfo/, (route) => route.continue());
  expect(await getRegion(page)).toMatchObject({ country_id: "GLOBAL", _cacheLevel: "server" });
  await eventually(() => mallCookie(page)).toBe("hng=GLOBAL|zh-CN|USD|999");
});

test("in the app no service is asked; on an iPhone its own cookies are", async () => {
  const page = await open({ app: "app", device: "iphone" });
  expect([await getRegion(page), lookups(page)]).toEqual([home, []]);
  // The trailing 0 is the value of the expression. Without it the value would be the new function,
  // which Playwright would call at once without arguments.
  await page.evaluate(
    `Breezel.call = (plugin, method, params, done) => done({ value: { hng: "JP%7Czh-CN" } }), 0`,
  );
  expect(await getRegion(page)).toMatchObject({ country_id: "JP", countryCode: 104 });
});

test("a look-up that comes late leaves the region that the page has meanwhile given", async () => {
  marketplace.state(Whereabouts).countryId = "DE";
  const release = marketplace.faults.hold("getipinfo");
  const page = await open({ before: 'g_config = { regionID: "TW" }' });
  const lookup = getRegion(page);
  await eventually(() => lookups(page)).toHaveLength(1);
  expect(await getRegion(page, { regionIDSwitch: true })).toMatchObject({ country_id: "TW" });
  await eventually(() => mallCookie(page)).toContain("hng=TW");
  release();
  // Awaiting the held call first makes sure that its late answer has been dealt with before the
  // next two checks.
  expect(await lookup).toMatchObject({ country_id: "TW" });
  expect(await getRegion(page)).toMatchObject({ country_id: "TW" });
  expect(await mallCookie(page)).toContain("hng=TW");
});
