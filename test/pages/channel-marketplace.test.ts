/*
 * Opens a campaign page made of modules and checks what stands on it, what it reports, and how it
 * copes with bad data or lost code. `floors` turns the page into a list of names that is compared
 * with `firstScreen`, and `received` turns reports from a JSON body or a query into one form.
 * Modules and reports arrive at their own pace, so the tests poll for them.
 */
import type { Page } from "playwright";
import { expect, test } from "vitest";
import { screenDocument } from "../../devserver/page-data/documents.ts";
import { scriptFile } from "../../devserver/page-data/script-file.ts";
import { parseQuery } from "../../src/shared/query.ts";
import { openMarketplace } from "../open-marketplace.ts";

const { marketplace, newPage } = openMarketplace();
const address = "http://pages.vendaro.com/act/winter";

/** The modules that stand on the page, from top to bottom; a floor's title goes before its module. */
const floors = (page: Page) =>
  page
    .locator(".mui-mosaiko-module")
    .evaluateAll((containers) =>
      containers.map((container) => container.getAttribute("mod-name") ?? container.textContent),
    );

/**
 * A title has no `mod-name`, so `floors` gives its text instead, title and subtitle run together.
 */
const firstScreen = [
  "pmod-hero-picture",
  "pmod-notice",
  "pmod-coupon-strip",
  "pmod-category-links",
  "pmod-countdown-text",
  "今日必抢每天十点上新",
  "pmod-goods-pairs",
];

test("the first screen stands; titles and the long list follow while scrolling", async () => {
  const page = await newPage();
  await page.goto(address);
  await page.getByText("今日必抢").waitFor();
  // Only the first seven are compared, because later floors may have arrived already.
  expect((await floors(page)).slice(0, 7)).toEqual(firstScreen);

  const end = page.getByText("活动说明");
  // Each poll scrolls another 1500 pixels before it counts, so the polling itself is what brings
  // the rest of the page in.
  const scroll = () => page.mouse.wheel(0, 1500).then(() => end.count());
  await expect.poll(scroll, { timeout: 20_000, interval: 100 }).toBe(1);
  const all = await floors(page);
  // The title must stand directly before its list. If the list were missing, the index would be -2
  // and the value undefined, which also fails.
  expect(all[all.indexOf("pmod-goods-list") - 1]).toMatch(/^年货长单/);
  expect(await page.locator("[mod-name=pmod-goods-list] .goods").count()).toBe(14);
  expect(page.errors).toEqual([]);
});

/** What a collector has received under a path, oldest first. */
const received = (path: string) =>
  marketplace.records.all
    .filter((record) => record.path === path)
    .map(({ query, body }) => (body.startsWith("{") ? JSON.parse(body) : parseQuery(query)))
    .map((record) => ({ ...record, gokey: decodeURIComponent(record.gokey) }));

test("the collectors hear of the visit, of what was seen, and where a click was", async () => {
  const page = await newPage();
  await page.goto(address);
  await page.getByText("今日必抢").waitFor();
  // Beacons arrive in any order.
  await expect.poll(() => received("/hippalon.module.exp").length).toBeGreaterThan(4);
  await expect
    .poll(() => received("/hippalon.module.exp").map(({ gokey }) => gokey))
    .toContainEqual(expect.stringMatching(/^spm=a2e0b\.27188844\.345601&/));
  await expect
    .poll(() => received("/m.gif"))
    .toMatchObject([{ "spm-cnt": "a2e0b.27188844.0.0", pageName: "Page_WinterFood" }]);
  await expect.poll(() => received("/hippalon.perf.fs")).toHaveLength(1);
  const isMonitored = () => marketplace.records.all.some(({ path }) => path === "/api/v1/jssdk/upload");
  await expect.poll(isMonitored).toBe(true);

  const opened = page.context().waitForEvent("page");
  // Index 1 is the second item, hence `d2` in the address and `pos=2` in the report.
  await page.locator(".goods").nth(1).click();
  expect((await opened).url()).toContain("spm=a2e0b.27188844.345606.d2");
  // The path can receive other kinds of report too, so only clicks are kept, and there must be
  // exactly one.
  const clicks = () => received("/campaign.pairs").filter(({ gmkey }) => gmkey === "CLK");
  await expect
    .poll(() => clicks().map(({ gokey }) => gokey))
    .toEqual([expect.stringContaining("pos=2&spm=a2e0b.27188844.")]);
});

test("a module that fails and one that nobody has cost the page only themselves", async () => {
  const document = (await screenDocument({ device: "phone", excludes: [] }))!;
  // Stops the page from fetching further modules, so the whole list of floors can be compared with
  // `firstScreen`.
  document.hasMoreModules = "false";
  const [hero, notice] = document.modules!;
  document.data![String(notice!.uuid)] = { items: null };
  // The copy of the hero goes in at index 1 under a name that nobody provides. `notice` was picked
  // before this, so the shift doesn't affect it. The unknown module leaves no floor, while the
  // notice keeps an empty one.
  document.modules!.splice(1, 0, { ...hero!, uuid: "x", moduleId: "x", fullName: "@orvq/pmod-unknown" });
  // The callback's name holds the address in base64, in its https form although the page is opened
  // over http. With another key the script would call a function that the page hasn't defined.
  const key = btoa(address.replace("http", "https"));
  marketplace.faults.set("pagerecommendservice", { silent: "drop" });
  marketplace.faults.set("jumbrel.orvqcdn.com", {
    answer: scriptFile(`callback_${key}_device_phone`, document),
  });

  const page = await newPage();
  await page.goto(address);
  await page.getByText("今日必抢").waitFor();
  expect(await floors(page)).toEqual(firstScreen);
  expect(await page.locator("[mod-name=pmod-notice]").textContent()).toBe("");
  expect(await page.locator("[mod-name=pmod-coupon-strip]").textContent()).toContain("满99元可用");
  await expect.poll(() => page.errors).toHaveLength(1);
});

test("code that gets lost on its way is fetched again", async () => {
  marketplace.faults.set("vyxa-components", { answer: { status: 503 }, times: 1 });
  const page = await newPage();
  await page.goto(address);
  await page.getByText("今日必抢").waitFor();
  // An empty list shows that the single 503 was used up; otherwise the test could pass without
  // anything having been lost.
  expect(marketplace.faults.list).toEqual({});
});
