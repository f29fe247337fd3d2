/*
 * Builds the app link for a click, with up to two further pages packed into it as prepage1 and
 * prepage2. buildPageChain splits the comma lists into targets, withVisits fills free places from
 * the visit history, and formatSchema turns each target into a link. The extra pages are used only
 * when window.abTest_mutilpage_corss is set. In the product advertisement test the advertisement's
 * list takes their place.
 */
import { b2bAppScheme } from "../../../shared/settings/b2b";
import { decodeSafely, joinPairs } from "../../../shared/urls/query";
import { valueAt } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import type { AppTarget } from "../../app-links/current-page";
import { deepLink } from "../../app-links/deep-link";
import { downloadLogKey, recordIfLoaded } from "../../common/log";
import { type Page, spmKeys } from "../../common/page";
import { parsePairs, separatorFor } from "../../common/pairs";
import { readVisitHistory } from "../visits";

const maxChainLength = 3;
/** A visit to the home page counts only among the latest so many. */
const recentVisitCount = 2;

function formatSchema(page: Page, { page: appPage, pageSchema }: AppTarget) {
  if (appPage === "webview") {
    recordIfLoaded(downloadLogKey, `ck=chuangguang&action=webview&pageid=${location.href}`, "POST");
  }
  return deepLink(page, appPage, pageSchema);
}

/** Fills the chain with visited pages of other kinds. */
function withVisits(targets: AppTarget[]) {
  const chain = targets.slice(0, maxChainLength);
  // The history comes latest first, so age 0 is the latest visit and newer visits win the free
  // places.
  readVisitHistory().forEach((visit, age) => {
    // Names match if either contains the other, so a visited "detail" isn't added to a chain that
    // holds "detailById".
    const isRepeat = chain.some((held) => held.page.includes(visit.page) || visit.page.includes(held.page));
    const isOldHome = visit.page === "home" && age >= recentVisitCount;
    if (chain.length < maxChainLength && !isRepeat && !isOldHome) chain.push(visit);
  });
  return chain;
}

function isInProductAdTest({ pageSpmKey }: Page) {
  // The bucket may come from the search results or from a global of its own; either is enough.
  const buckets = [
    valueAt(window.__search_results__, "experimentMap", "cross_bucket"),
    window.__cross_bucket__,
  ];
  return pageSpmKey === spmKeys.productAdLanding && buckets.includes("test01");
}

/** The app's list for the product advertisement that led here. */
function productAdList({ query }: Page) {
  const ad = joinPairs({
    from: query.src || "cpm_fb",
    traffic_type: "install",
    kpi: query.kpi || "abrate",
    account: query.account || 0,
    tagId: query.out_tag_id || 0,
    keyword: decodeSafely(String(query.keyword)).replace(/\s+/g, "+"),
    product_id: query.product_id || 0,
    pcate: query.pcate || 0,
    orvq_creative_id: query.orvq_creative_id || 0,
  });
  // Reading the query back gives the JSON the same values and defaults as the link. Only pcate
  // becomes a number: "7" turns into 7.
  const pairs = parsePairs(ad);
  const json = JSON.stringify({ ...pairs, pcate: Number.parseInt(pairs.pcate ?? "", 10) });
  return `${b2bAppScheme}sc-list?${ad}&cpm_fb_param=${encodeText(json)}`;
}

/** The link to the first page, carrying the pages that the app's back button leads to. Both are joined by commas. */
export function buildPageChain(page: Page, pages: string, schemas: string) {
  const names = pages.split(",");
  const params = schemas.split(",");
  // Several pages need one schema each, or parameters would land on the wrong page. A single page
  // takes the first schema, or an empty one.
  if (names.length > 1 && names.length !== params.length) {
    console.error("引流跨端报错：传入的page和schema的数量要保持一致");
    return undefined;
  }
  const targets = names.map((name, index) => ({ page: name, pageSchema: params[index] ?? "" }));
  const [first = "", ...earlier] = withVisits(targets).map((target) => formatSchema(page, target));
  if (!window.abTest_mutilpage_corss) return first;
  // Each page is encoded as a whole, so its own "?" and "&" can't be taken for parts of the outer
  // link. The index starts at 0, hence prepage1 for the first.
  const chain = earlier.reduce(
    (link, prepage, index) => `${link}${separatorFor(link)}prepage${index + 1}=${encodeText(prepage)}`,
    first,
  );
  // Cuts off all earlier pages and adds the list as the only one: "x?id=1&prepage1=a&prepage2=b"
  // becomes "x?id=1&prepage1=list".
  return isInProductAdTest(page)
    ? `${chain.split("&prepage1=")[0]}&prepage1=${encodeText(productAdList(page))}`
    : chain;
}
