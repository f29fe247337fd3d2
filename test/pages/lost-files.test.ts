// What all documents do about scripts and images that don't arrive.
import { expect, test } from "vitest";
import { assetsHost } from "../../src/shared/settings/cdn.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import { eventually, openMarketplace } from "../support/index.ts";

const { marketplace, newPage, openPage } = openMarketplace();

test.each([
  ["https://pages.lumeria.com/wow/act/weekly-market", "赣南脐橙"],
  ["https://landing.vendaro.com/dealora/selection", "赣南脐橙"],
  ["https://page.chimeo.com/wow/chimeo/default/mobilev2-home", "会议纪要"],
  ["https://pages.lumeria.com/wow/act/origin-week", "赣南脐橙"],
])("%s: scripts that a lost connection has cost come once it is back", async (url, text) => {
  marketplace.faults.set(assetsHost, { silent: "drop" });
  const page = await newPage({ device: "android" });
  await page.goto(url);
  marketplace.faults.clear();
  await page.evaluate("window.dispatchEvent(new Event('online'))");
  await eventually(() => page.locator("body").innerText()).toContain(text);
});

test("a page that is still blank in the next tunnel says so instead of opening anew", async () => {
  marketplace.faults.set(assetsHost, { silent: "hang" });
  const page = await newPage({ device: "android", clock: "paused" });
  await page.goto("https://pages.vendaro.com/act/winter?zvh_ssr=off", { waitUntil: "commit" });
  await page.locator("#root").waitFor({ state: "attached" });
  await page.evaluate(
    "isSamePage = true; for (const type of ['online', 'offline']) window.dispatchEvent(new Event(type))",
  );
  await page.clock.runFor(20_000);
  await page.getByRole("alert").waitFor();
  expect(await page.evaluate("window.isSamePage")).toBe(true);
});

/** The answer is lost with the page if that is opened anew. */
const comeBackOnline = () => {
  window.dispatchEvent(new Event("online"));
  return fetch(location.href).then((response) => response.ok);
};

test("whoever has begun to type keeps the page", async () => {
  marketplace.faults.set("tallyx.js", { silent: "drop" });
  const page = await openPage("https://www.vendaro.com/", { device: "desktop" });
  const search = page.getByRole("searchbox").or(page.getByRole("textbox")).first();
  await search.fill("樱桃");
  expect(await page.evaluate(comeBackOnline)).toBe(true);
  expect(await search.inputValue()).toBe("樱桃");
});

test("a script that code has asked for is no lost script of the document", async () => {
  const page = await newPage({ device: "desktop" });
  await page.addInitScript(() =>
    document.addEventListener("DOMContentLoaded", () => {
      document.head.append(
        Object.assign(document.createElement("script"), { src: "https://gone.test/jsonp" }),
      );
    }),
  );
  await page.goto("https://www.vendaro.com/");
  expect(await page.evaluate(comeBackOnline)).toBe(true);
});

test("an image that can't be had leaves its place empty, unless it has words to say, until it comes", async () => {
  marketplace.faults.set(imageHost, { silent: "drop" });
  const page = await openPage("https://www.vendaro.com/", { device: "desktop" });
  const opacities = (selector: string) =>
    page
      .locator(selector)
      .evaluateAll((images) => [...new Set(images.map((image) => getComputedStyle(image).opacity))]);
  await eventually(() => opacities('main img[alt=""]')).toEqual(["0"]);
  expect(await opacities('img:not([alt=""])')).toEqual(["1"]);
  marketplace.faults.clear();
  await page
    .locator('main img[alt=""]')
    .first()
    .evaluate((image: HTMLImageElement) => {
      image.src += "?again";
    });
  await eventually(() => opacities('main img[src$="again"]')).toEqual(["1"]);
});
