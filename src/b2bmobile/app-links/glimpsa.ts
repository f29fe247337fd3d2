// Glimpsa is the app's page for visitors who come from an advertisement or a search engine.

import { b2bAppScheme } from "../../shared/settings/b2b";
import { decodeSafely } from "../../shared/urls/query";
import { asRecord, asString } from "../../shared/values/objects";
import type { Page } from "../common/page";
import { decodedQuery, type Pairs } from "../common/pairs";

/** The app reads these by name; all others travel together in `paramMap`. */
const ownKeys = [
  "biz",
  "keyword",
  "product_id",
  "traffic_type",
  "from",
  "kpi",
  "tagId",
  "categoryId",
  "categoryName",
  "campaign_id",
  "pcate",
  "src",
  "fbclid",
  "gclid",
];

const searchEngineFolders = /.\/(showroom|countrysearch|goods|photo|Popular|Favorite)\//;

/** Entry points that invite to the app as a whole, not to one of its pages. */
const generalEntryPoints = ["wap_cornerbanner", "wap_force_dialog", "wap_auto_evoke"];

function searchText() {
  const header = document.querySelector("ai-header");
  if (header) return asString(asRecord(asRecord(header).data)["master-text"]);
  const input =
    document.querySelector<HTMLInputElement>('input[name="SearchText"]') ??
    document.querySelector<HTMLInputElement>('input[type="search"]');
  return input?.value ?? "";
}

function collectPairs(page: Page, given: Pairs) {
  const pairs = new URLSearchParams(page.pageSpmKey === "a2706.glimpsa_drm" ? "biz=dpa" : "");
  const others: Pairs = {};
  for (const [key, value] of Object.entries(given)) {
    if (ownKeys.includes(key)) pairs.set(key, String(value));
    else others[key] = value;
  }
  if (Object.keys(others).length) pairs.set("paramMap", JSON.stringify(others));
  return pairs;
}

export function glimpsaLink(page: Page, { url = "", params }: { url?: string; params?: Pairs }) {
  if (!url && !params) return undefined;
  const start = `${b2bAppScheme}glimpsa?`;
  const biz = searchEngineFolders.test(url) ? "seo" : /.\/premium\//.test(url) && "ppc";
  const keyword = biz && searchText();
  // The app takes this keyword unencoded.
  if (keyword) return `${start}biz=${biz}&keyword=${keyword}`;

  const pairs = collectPairs(page, { ...decodedQuery(url), ...params });
  const query = pairs.toString();
  const isUnsupported = pairs.get("biz") === "pla_wap" && !page.isAndroid;
  return query && !isUnsupported ? start + query : undefined;
}

/** The Glimpsa page that the app puts behind the one it opens, for its back button; or empty. */
export function buildPrepage(page: Page, ck: string | undefined, appPage: string | undefined) {
  const given = decodedQuery(location.href).prepage1;
  const prepage = given ? decodeSafely(given) : (glimpsaLink(page, { url: location.href }) ?? "");
  const isComplete = prepage.includes("keyword") && prepage.includes("biz");
  const isWanted = appPage === "detail" || !generalEntryPoints.includes(ck ?? "");
  return isComplete && isWanted ? prepage : "";
}
