/*
 * Turns a page URL into a function that makes the page's screens one request at a time. Registered
 * data pages come first, then the channel marketplace page. Whichever is found, its screens pass
 * through the regional offers on their way out.
 */
import { pageLocation } from "../../../pages/channel-marketplace/location.ts";
import type { Marketplace } from "../../server/api.ts";
import { dataPageScreen, findDataPage } from "./data-pages.ts";
import { type ScreenRequest, screenDocument } from "./documents.ts";
import { isPageAt } from "./page-url.ts";
import { withRegionalOffers } from "./regional-offers.ts";

/** What makes the screens of the page at that URL, if the service knows it. */
export function screensOf(marketplace: Marketplace, url: string) {
  const makeScreen = findScreens(marketplace, url);
  return (
    makeScreen &&
    (async (request: ScreenRequest) => {
      const screen = await makeScreen(request);
      // An undefined screen is passed on as it is, for callers to take as "no more".
      return screen && withRegionalOffers(screen, request.cookie);
    })
  );
}

function findScreens(marketplace: Marketplace, url: string) {
  const page = findDataPage(marketplace, url);
  if (page) return (request: ScreenRequest) => dataPageScreen(marketplace, page, request);
  // The query doesn't matter for the match, but its `zvh_pid` goes into the document.
  return isPageAt(pageLocation, url)
    ? (request: ScreenRequest) =>
        screenDocument(request, new URL(url).searchParams.get("zvh_pid"), marketplace.content)
    : undefined;
}
