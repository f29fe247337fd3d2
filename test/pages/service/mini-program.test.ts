/*
 * Checks that a page opened in a mini-program still shows prices when the gateway answers 500, by
 * watching how it requests its fallback document.
 */
import { expect, test } from "vitest";
import { openMarketplace } from "../../support/index.ts";

const { marketplace, newPage } = openMarketplace();

test("in a mini-program with the gateway down, the host fetches the page's fallback document", async () => {
  marketplace.faults.set("h5api.m.vendaro.com", { response: { status: 500 } });
  const page = await newPage({ app: "mini-program" });
  // Listening starts before the navigation, or the request could pass unnoticed.
  const fallbackRequest = page.waitForRequest(/\/data\.jsonp/);
  await page.goto("https://pages.vendaro.com/act/winter");
  // A mini-program can't run the file as a script.
  expect((await fallbackRequest).resourceType()).toBe("fetch");
  await page.getByText("¥").first().waitFor();
  expect(page.errors).toEqual([]);
});
