/*
 * Builds the links that open the app: deep links for a page of the app or for the current page,
 * dynamic links that wrap a deep link, and the links to the stores. Each carries tracking values
 * such as the page id and the scene. The bucket comes from the strategy's answer on the window, so
 * a link built before that has an empty `bucket_id`.
 */
import { joinPairs } from "../../shared/urls/query";
import { encodeText } from "../../shared/values/text-encoding";
import { currentPageTarget, webViewTarget } from "../app-links/current-page";
import { deepLink, dynamicLinkBase } from "../app-links/deep-link";
import { buildPrepage } from "../app-links/glimpsa";
import { sceneJson } from "../app-links/scene";
import { buildMarketLinks } from "../app-links/stores";
import { type Page, pageIdOr, spmKeys } from "../common/page";
import { separatorFor } from "../common/pairs";
import { strategyBucket } from "./config";
import type { EvokeConfig } from "./types";

/**
 * Ends inside the encoded value of `signSuccessGotoUrl`, so whatever is appended must be encoded
 * as well, as in `sc-home%3Ffrag%3DMA`.
 */
const signInPath = "signIn?from=msiteJs&signSuccessGotoUrl=enorvanta%3A%2F%2F";
const videoPath =
  "metaPage?pageId=366001&pageMode=true&pageImmersion=true&enableRefresh=false&enableScrollToTop=false&page=FeedsVideoPreview&showLoading=false";

/** `a=1&b=`: nothing encoded, and unlike in the footer, an absent value is empty. */
export const joinOrBlank = (pairs: object) => joinPairs(pairs, (value) => value ?? "");

/** The app's pages that the footer doesn't know. */
function furtherPaths() {
  // Parsing and encoding again normalises the query: `?id=a+b` becomes `&id=a%20b`. Each pair
  // brings its own "&", because `videoPath` already has a query.
  const pageQuery = [...new URLSearchParams(location.search)].map(
    (pair) => `&${pair.map(encodeText).join("=")}`,
  );
  return {
    login: { ios: `${signInPath}myOrvanta`, android: `${signInPath}sc-home%3Ffrag%3DMA` },
    videoFullPage: videoPath + pageQuery.join(""),
  };
}

function currentTarget(page: Page) {
  const pagesBySpm: Record<string, string> = { [spmKeys.login]: "login", [spmKeys.video]: "videoFullPage" };
  const appPage = pagesBySpm[page.pageSpmKey];
  return currentPageTarget(page, {
    bySpm: appPage ? { page: appPage, pageSchema: "" } : undefined,
    shop: /a2706.wshop/.test(page.pageSpmKey) ? webViewTarget(location.href) : undefined,
  });
}

/** The deep link to a page of the app; without one, to the app's version of this page. */
export function buildTargetUrl(page: Page, pageId: string, ck?: string, appPage = "", params = "") {
  // Parameters alone are enough to pass over the current page; the page name is then empty.
  const target = appPage || params ? { page: appPage, pageSchema: params } : currentTarget(page);
  const link = deepLink(page, target.page, target.pageSchema, furtherPaths());
  const pairs = {
    cross: "msiteJs",
    ck: ck ?? "wap_auto_evoke",
    cna: page.cna,
    pageid: pageId,
    __sceneInfo: encodeText(sceneJson()),
    prepage1: encodeText(buildPrepage(page, ck, target.page)),
    bucket_id: strategyBucket(),
  };
  return link + separatorFor(link) + joinOrBlank(pairs);
}

/** Adds the scene to a link that a page has written by itself. */
export function completeLink(page: Page, link: string, ck: string | undefined, pageid: string) {
  // Links from `buildTargetUrl` already have the scene and come back as they are, so nothing is
  // added twice.
  if (link.includes("__sceneInfo")) return link;
  const pairs = joinOrBlank({
    cross: "msiteJs",
    cna: page.cna,
    ck,
    pageid,
    __sceneInfo: encodeText(sceneJson()),
  });
  if (link.includes("//goToWebView")) return `${link}&${pairs}`;
  return link.includes("?") ? link.replace("?", () => `?${pairs}&`) : `${link}?${pairs}`;
}

export function buildDynamicLink(
  page: Page,
  { pageId, uuid }: EvokeConfig,
  link: string,
  ck: string | undefined,
) {
  // The whole link is encoded into one value, or its own "&" would split it into parameters of the
  // dynamic link.
  const source = { schema: encodeText(link), ck, cna: page.cna, pageid: pageId };
  return (
    dynamicLinkBase + joinOrBlank({ ...source, ...page.visitor, click_id: uuid, medium_source: "msite" })
  );
}

export const buildStoreLinks = (page: Page, { uuid }: EvokeConfig, link: string) =>
  buildMarketLinks({
    clickId: uuid,
    pageId: pageIdOr(uuid),
    cna: page.cna ?? "",
    scene: sceneJson(),
    deepLink: link,
  });
