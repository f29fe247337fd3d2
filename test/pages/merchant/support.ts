/*
 * Shared pieces for the merchant page tests: the site's address, hostile sample texts, and helpers
 * that serve a home page or read the state of a page. serveHome has to run before the page is
 * opened, as it registers both the data and the route that answers.
 */
import type { Locator } from "playwright";
import type { Marketplace } from "../../../devserver/marketplace.ts";
import { html } from "../../../devserver/server/api.ts";
import { AddedDataPages } from "../../../devserver/services/page-data/api.ts";
import { chinese, describeHome, type Edition } from "../../../devserver/services/recruitment/page-data.ts";
import { recruitmentHost } from "../../../src/shared/settings/merchant.ts";

export const recruitmentSite = `https://${recruitmentHost}`;
/**
 * The image can't load, so if this were ever parsed as HTML, onerror would set window.hacked.
 */
export const markup = '<img src=x onerror="window.hacked=1">';
export const scriptUrl = "javascript:window.hacked=1";

/** Serves the recruitment home with a test's own module data, and returns its URL. */
export function serveHome(marketplace: Marketplace, edition: Partial<Edition>, host = recruitmentHost) {
  const place = { host, path: "/own" };
  // The merge is shallow: a given home replaces the Chinese one whole, and areas it lacks aren't
  // filled in.
  const describe = () => describeHome({ ...chinese, ...edition });
  marketplace.state(AddedDataPages).add({ ...place, pageKind: "component", describe });
  marketplace.addRoute({
    ...place,
    async handle(_, { content }) {
      const shell = (await content.pages()).find(({ name }) => name === "recruitment-zh");
      return shell && html(await content.renderPage(shell));
    },
  });
  return `https://${host}${place.path}`;
}

/** The URL of the window that a click opens. */
export async function openedBy(control: Locator) {
  // The wait starts before the click, or a window that opens at once could be missed.
  const [opened] = await Promise.all([control.page().context().waitForEvent("page"), control.click()]);
  // A new window may still be at about:blank, so its URL is read after an http address is
  // committed.
  await opened.waitForURL(/^http/, { waitUntil: "commit" });
  const url = opened.url();
  await opened.close();
  return url;
}

/** Which of a carousel's dots is filled. */
export const currentDot = (carousel: Locator) =>
  carousel
    .locator("[aria-current]")
    .evaluateAll((dots) => dots.findIndex((dot) => dot.getAttribute("aria-current") === "true"));
