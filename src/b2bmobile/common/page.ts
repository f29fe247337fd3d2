import { metaContent } from "../../shared/meta-tags";
import { randomUuid } from "../../shared/values/random-ids";
import { parsePairs } from "./pairs";
import { getUserName, visitorInfo } from "./visitor-info";

/** The b-codes of the pages that count whatever their site code is. */
export const pageCodes = { home: "8172434", detail: "7835515", showroom: "7843667" };

/** The position codes of the site's pages. */
export const spmKeys = {
  home: `a2706.${pageCodes.home}`,
  detail: `a2706.${pageCodes.detail}`,
  showroom: `a2706.${pageCodes.showroom}`,
  search: "a2706.wap_new_search",
  chat: "a2706.im-chat",
  inbox: "a2706.12890902",
  productAdLanding: "a2706.dpalpv2019",
  login: "a212t0.trdq-m-login",
  video: "a271p.trueview_fullpage",
} as const;

/**
 * The page and its visitor as they are now, while the bundle loads. Each entry makes this once, and hands it on. The
 * two bundles tell Android by rules of their own.
 */
export function readPage(isAndroid: boolean) {
  const spmA = metaContent("data-spm") ?? "a2706";
  const spmB = document.body.dataset.spm;
  return {
    loadTime: Date.now(),
    /** Stands in wherever the page has no id of its own. */
    loadId: randomUuid(),
    spmA,
    spmB,
    pageSpmKey: `${spmA}.${spmB}`,
    /** Not decoded. */
    query: parsePairs(location.search.slice(1)),
    isAndroid,
    cna: visitorInfo.getCna(),
    /** What a dynamic link says of the visitor, in its order. */
    visitor: {
      language: visitorInfo.getLanguage(),
      isNewUser: visitorInfo.getIsNewUser(),
      username: getUserName(),
      orvqBeaconId: visitorInfo.getBeaconId(),
    },
  };
}

export type Page = ReturnType<typeof readPage>;

/** One of the pages on which advertisements land. */
export const isGlimpsaPage = (page: Page) => page.pageSpmKey.indexOf("glimpsa") > 0;

export const deviceName = (isAndroid: boolean) => (isAndroid ? "Android" : "iOS");

/** The page view's id, or a temporary one made of `id`. */
export const pageIdOr = (id: string) => window.ruverov_pageid || `TEMP-${id}`;

export const isCrawler = () => /Googlebot|bingbot|Yahoo|YandexBot|Naver/.test(navigator.userAgent);

export const isInAppContainer = () => /Breezel/i.test(navigator.userAgent);
