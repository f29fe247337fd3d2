// After a deployment, a browser that honours the caching rules shows the new files, and keeps the others.
import { afterAll, expect, test } from "vitest";
import { unchangingUrls } from "../../build/digests.ts";
import { assetsHost } from "../../src/shared/settings/cdn.ts";
import { eventually, openMarketplace } from "../support/index.ts";

const { marketplace, newPage } = openMarketplace();

const changed = {
  "a script in a combo": "orvq",
  "a module of the page's seed": "@orvq/pcom-ark-url/index",
  "a module of the page data's seed": "@orvq/pmod-notice/index",
  "a style sheet that no document has inline": "@orvq/pmod-brand-wall/index.css",
};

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
  marketplace.intercept = ({ url }, response) => {
    const path = url.pathname + url.search;
    if (url.host === assetsHost && unchangingUrls.test(path)) fetched.push(path);
    return response;
  };
  const page = await newPage();
  async function visit() {
    await page.goto("https://pages.vendaro.com/act/winter");
    await page.locator("[mod-name=pmod-origin-story]").first().waitFor();
    return fetched.splice(0);
  }

  const before = await visit();
  expect(await page.evaluate(news)).toEqual([]);
  deployAnew();
  const after = await visit();
  await eventually(() => page.evaluate(news)).toEqual(Object.values(changed).sort());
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
  await eventually(() => page.evaluate("Object.keys(localStorage).join()")).toContain("/origin-week");
  marketplace.content.redeploy((code, id) =>
    id === "@orvq/pmod-act-goods/index" ? `${code};globalThis.isNew = true;` : code,
  );
  await visit();
  expect(await page.evaluate("window.isNew")).toBe(true);
});
