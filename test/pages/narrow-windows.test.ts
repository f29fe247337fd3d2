/*
 * Opens the shipped desktop visits, except the pages known to be wider, in a narrow window and
 * checks that none has to be scrolled sideways.
 */
import { expect, test } from "vitest";
import { openMarketplace } from "../support/index.ts";
import { shippedVisits } from "../support/shipped-visits.ts";

const { openPage } = openMarketplace();

/** Their modules have columns of fixed widths. */
const widePages = ["global-channel", "quality-alliance"];
/**
 * Awaited at the top level, because `test.each` needs the list while tests are being collected.
 */
const visits = (await shippedVisits()).filter(
  ({ device, name }) => device === "desktop" && !widePages.includes(name),
);

test.each(visits)("$name fits into a window of 1,024 pixels", async ({ url }) => {
  const page = await openPage(url, { device: "desktop", viewport: { width: 1024, height: 768 } });
  // `scrollWidth` is at least the window's width, so overflowing content shows as more than 1024.
  expect(await page.evaluate("document.documentElement.scrollWidth")).toBe(1024);
});
