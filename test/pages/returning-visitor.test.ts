// After a deployment, a browser that honours the caching rules shows the new files, and keeps the others.
import { afterAll, expect, test } from "vitest";
import { unchangingUrls } from "../../build/digests.ts";
import type { ServiceResponse } from "../../devserver/server/api.ts";
import { assetsHost } from "../../src/shared/settings/cdn.ts";
import { eventually, openMarketplace, type TestPage } from "../support/index.ts";
import { items, itemUrl } from "../support/item-page.ts";

const { marketplace, newPage } = openMarketplace();

/**
 * The values are the ids that `deployAnew` looks for, and the list the page must report in the
 * end; the keys only say in which way each file reaches the page.
 */
const changed = {
  "a script in a combo": "orvq",
  "a module of the page's seed": "@orvq/pcom-ark-url/index",
  "a module of the page data's seed": "@orvq/pmod-notice/index",
  "a style sheet that no document has inline": "@orvq/pmod-brand-wall/index.css",
};

/**
 * Each changed script adds its id to a global list, which whichever runs first creates; the style
 * sheet sets a custom property instead. The leading semicolon ends a last statement that has none.
 * Other files are returned as they are, so their addresses have no reason to change.
 */
const deployAnew = () =>
  marketplace.content.redeploy((code, id) => {
    if (!Object.values(changed).includes(id)) return code;
    return id.endsWith(".css")
      ? `${code}:root{--new:${id}}`
      : `${code};(globalThis.news||=[]).push("${id}");`;
  });

// The next test file finds the files as they are built.
afterAll(() => marketplace.content.redeploy((code) => code));

/** Which of them the page has. */
const news = `[...(window.news || []), getComputedStyle(document.documentElement).getPropertyValue("--new")]
  .filter(Boolean).sort()`;

test("a returning visitor gets what has changed, and the rest from the cache", async () => {
  const fetched: string[] = [];
  // Notes the requests that reach the server for files with unchanging addresses. What the browser
  // takes from its cache doesn't come by here. The response passes through untouched.
  marketplace.intercept = ({ url }, response) => {
    const path = url.pathname + url.search;
    if (url.host === assetsHost && unchangingUrls.test(path)) fetched.push(path);
    return response;
  };
  const page = await newPage();
  async function visit() {
    await page.goto("https://pages.vendaro.com/act/winter");
    await page.locator("[mod-name=pmod-origin-story]").first().waitFor();
    // `splice(0)` hands over the list and empties it, so each visit gives its own requests.
    return fetched.splice(0);
  }

  const before = await visit();
  expect(await page.evaluate(news)).toEqual([]);
  deployAnew();
  const after = await visit();
  await eventually(() => page.evaluate(news)).toEqual(Object.values(changed).sort());
  // Without this the next check could pass on an empty list: it proves that the first visit did
  // fetch files that the second one could repeat.
  expect(before.filter((url) => /pmod-(brand-wall|origin-story)/.test(url))).not.toEqual([]);
  expect(after.filter((url) => before.includes(url))).toEqual([]);
});

test("the first screen of the last visit is drawn by today's modules", async () => {
  const page = await newPage();
  async function visit() {
    await page.goto("https://pages.lumeria.com/wow/act/origin-week");
    await page.locator(".goods-row a").first().waitFor();
  }
  await visit();
  // The screen must be in storage before the deployment, or the second visit would have no last
  // visit to draw from.
  await eventually(() => page.evaluate("Object.keys(localStorage).join()")).toContain("/origin-week");
  marketplace.content.redeploy((code, id) =>
    id === "@orvq/pmod-act-goods/index" ? `${code};globalThis.isNew = true;` : code,
  );
  await visit();
  expect(await page.evaluate("window.isNew")).toBe(true);
});

test.each([
  [
    "a pipeline's page",
    "https://pages.vendaro.com/act/winter",
    "pmod-origin-story",
    "[mod-name=pmod-origin-story]",
  ],
  ["an older page", "https://pages.lumeria.com/wow/act/origin-week", "pmod-act-rules", ".pmod-act-rules"],
])("%s is drawn by today's modules, also from an older fallback file", async (_, url, name, drawn) => {
  const files = new Map<string, ServiceResponse>();
  // Keeps the first response for each fallback path and gives it again from then on, so after the
  // deployment the page still gets a fallback file from before it.
  marketplace.intercept = ({ url }, response) => {
    if (!url.pathname.startsWith("/bottom/")) return response;
    files.set(url.pathname, files.get(url.pathname) ?? response);
    return files.get(url.pathname) ?? response;
  };
  async function visit(page: TestPage) {
    await page.goto(url);
    await page.locator(drawn).first().waitFor();
  }
  const [page, other] = [await newPage(), await newPage()];
  await visit(page);
  // With the service silent, the second page has to turn to the fallback file, which puts an old
  // copy into `files`.
  marketplace.faults.set("pagerecommendservice", { silent: "drop" });
  await visit(other);
  marketplace.content.redeploy((code, id) =>
    id === `@orvq/${name}/index` ? `${code};globalThis.isNew = true;` : code,
  );
  // Clears what the first visit stored, so that it can't stand in for the fallback file. The
  // service is still silent at this point.
  await page.evaluate("localStorage.clear()");
  await visit(page);
  await eventually(() => page.evaluate("window.isNew")).toBe(true);
});

test.each([
  ["an item's recommendations", itemUrl(items.tea), "/recommend.htm"],
  ["a monitor's sampling rates", "https://pages.vendaro.com/act/winter", "/api/v1/jconfig"],
])(
  "%s are fetched anew once the phone's clock, which was a year ahead, is right",
  async (_, url, service) => {
    const page = await newPage();
    await page.clock.install({ time: Date.now() + 365 * 86_400_000 });
    async function visit() {
      // Listening starts before the navigation, so a quick response isn't missed. This wait is
      // also the test's real check: if the second visit used the stored answer, no response would
      // come and it would time out.
      const response = page.waitForResponse((response) => response.url().includes(service));
      await page.goto(url);
      await page.mouse.wheel(0, 10_000);
      await (await response).finished();
    }
    await visit();
    await eventually(() => page.evaluate("Object.values(localStorage).join()")).toMatch(
      /"(timestamp|expireAt)"/,
    );
    // The stored time now lies a year ahead. A plain comparison of ages would give about minus 365
    // days and take the entry for fresh.
    await page.clock.setSystemTime(Date.now());
    await visit();
  },
);
