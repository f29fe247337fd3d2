// One visitor goes through the campaign page, the item page, the robot check and the mall's front page.
import { expect, test } from "vitest";
import { recordCodes } from "../../src/errorreport/tracker/record-codes.ts";
import { devices, userAgents } from "../support/browser.ts";
import { eventually, openMarketplace, passRobotCheck, setHidden } from "../support/index.ts";
import { items, tap } from "../support/item-page.ts";

const { marketplace, openPage } = openMarketplace();

const entriesAt = (path: string | RegExp) => marketplace.records.entries({ path });

const trackerErrors = [recordCodes.scriptError, recordCodes.resource, recordCodes.pluginFailure];

/** What the four reporters of these pages count as errors. */
const errorRecords = () => [
  // Beside errors, it sends samples of page views, of first-screen and of resource timings, and that the campaign's
  // service had to leave a list to its fallback.
  ...entriesAt(/^\/faultline\.\d/).filter(
    ({ type, entries, code }) =>
      type !== "pv" && type !== "act" && !entries && code !== "tubes_data-ability_hasFailApp",
  ),
  ...entriesAt("/api/v1/jssdk/upload").filter(({ type }) => /jserr|resloadfail|bkpg/.test(String(type))),
  // A step ends with its error flag and its count.
  ...entriesAt(/^\/codetrack/).filter(({ msg }) => /\|1\|\d+(;|$)/.test(String(msg))),
  ...entriesAt("/fsp.1.1").filter(
    ({ pid, code }) => pid === "punish-page" && trackerErrors.includes(Number(code)),
  ),
];

test("a good of the campaign goes into the cart past robot check and sign-in, and the top bar counts it", async () => {
  marketplace.faults.set("/login.htm", { verification: { action: "captcha" } });
  // With a phone's user agent, since the server renders for that; the offer to open the app would be in the way.
  const campaign = await openPage("https://pages.vendaro.com/act/winter?force_no_cbmq=true", {
    userAgent: userAgents.android,
  });
  expect(await campaign.evaluate(() => !!window.__INIT_DATA)).toBe(true);
  const uncaught: Error[] = [];
  campaign.context().on("weberror", (event) => uncaught.push(event.error()));
  /** The position of a page's view, and that of the link which led there. */
  const pageViewOf = (url: string) => entriesAt("/m.gif").find(({ _p_url }) => _p_url === url);
  await eventually(() => pageViewOf(campaign.url())).toMatchObject({ "spm-cnt": "a2e0b.27188844.0.0" });

  const good = campaign.locator(`a[href*="${items.oranges}"]`).first();
  const [page] = await Promise.all([campaign.context().waitForEvent("page"), good.click()]);
  await eventually(() => pageViewOf(page.url())).toMatchObject({
    "spm-pre": "a2e0b.27188844.0.0",
    "spm-url": expect.stringMatching(/^a2e0b\.27188844\.345606\.d1\./),
    "spm-cnt": "a222m.7628550.0.0",
  });

  await tap(page, "加入购物车", "礼盒装", "5斤", "确定");
  await passRobotCheck(page);
  await tap(page, "登录");
  await page.getByText("加入购物车成功").waitFor();

  await page.setViewportSize(devices.desktop.viewport);
  await page.getByRole("link", { name: "Lumeria", exact: true }).click();
  await page.getByText("暖冬小站").first().waitFor();
  await page.locator(".mc-count", { hasText: /^1$/ }).waitFor();
  await eventually(() => pageViewOf(page.url())).toMatchObject({
    "spm-pre": "a222m.7628550.0.0",
    "spm-url": expect.stringMatching(/^a222m\.7628550\.0\.d1\./),
    "spm-cnt": "875.7931836.0.0",
  });
  expect(new Set(entriesAt("/m.gif").map(({ cna }) => cna)).size).toBe(1);

  // Reporters that collect their records send them when the page is hidden.
  await setHidden(campaign);
  expect([...campaign.errors, ...uncaught]).toEqual([]);
  expect(errorRecords()).toEqual([]);

  // An error would have been heard.
  await campaign.evaluate("setTimeout(() => { throw new Error('Heard') })");
  await eventually(() => JSON.stringify(errorRecords())).toContain("Heard");
});
