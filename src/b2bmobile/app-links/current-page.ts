/*
 * Translates the current page into a page of the app, using the page's key, its query and
 * `location`. Each rule returns undefined to pass the decision on, and the first that returns a
 * target wins. The match by path comes last and returns a target with empty strings when it finds
 * nothing, so callers always get an object. Nothing is stored between calls.
 */
import { b2bSaleHost, preReleaseActivityHost } from "../../shared/settings/b2b";
import { encodeText } from "../../shared/values/text-encoding";
import { isGlimpsaPage, type Page, pageCodes, spmKeys } from "../common/page";
import { marketingUrlOnSaleHost, productId } from "./deep-link";
import { glimpsaLink } from "./glimpsa";

/** A page of the app with its parameters. */
export interface AppTarget {
  page: string;
  pageSchema: string;
}

const list = (pageSchema: string): AppTarget => ({ page: "list", pageSchema });

/**
 * The text goes in as `query` holds it: `?SearchText=a%20b` gives `keyword=a%20b`.
 */
export const searchTarget = ({ query }: Page) => list(`keyword=${query.SearchText}`);

/**
 * The URL becomes the value of one parameter, so its own "&" and "?" have to be encoded.
 */
export const webViewTarget = (url: string): AppTarget => ({ page: "webview", pageSchema: encodeText(url) });

/** Paths of list pages, and their schemas. Of several that match, the last counts. */
const listPaths = (page: Page): [path: RegExp, schema: (first?: string, second?: string) => string][] => [
  [/^\/trade\/search$/, () => searchTarget(page).pageSchema],
  [/\/(?:showroom|goods|Favorite)\/([^/]+)\.html/, (word) => `keyword=${word}`],
  [/\/Popular\/[^/_]+_([^/]+)-Trade(?:\/\d+)?\.html/, (word) => `keyword=${word}`],
  [/\/catalogs\/-*(\d+)/, (digits) => `keyword=${digits}`],
  [/\/products\/([^/]+)(?:\/\d+)?\.html/, (word) => `keyword=${word}`],
  [/\/showroom\/([^/]+)\/-+(\d+)/, (name, id) => `cateName=${name}&cateId=${id}`],
  [/\/countrysearch\/[^/]+\/([^/]+)\.html/, (word) => `keyword=${word}`],
  [/\/([^/]+)_pid(\d+)/, (name, id) => `categoryId=${id}&categoryName=${name}`],
  [/\/(?:premium|ppc)\/([^/]+)\.html/, (word) => `keyword=${word}`],
  [/.\/offer\/catalogs\/dpa\/products|^\/product\/pageBuild\.html$/, () => `keyword=${page.query.keyword}`],
];

/**
 * The loop runs on after a match, so later rows override earlier ones: /showroom/lamps_pid39.html
 * first gives `keyword=lamps_pid39`, then `categoryId=39&categoryName=lamps`.
 */
function targetByPath(page: Page) {
  let target: AppTarget = { page: "", pageSchema: "" };
  for (const [path, schema] of listPaths(page)) {
    const match = path.exec(location.pathname);
    if (match) target = list(schema(match[1], match[2]));
  }
  return target;
}

function targetBySpm(page: Page): AppTarget | undefined {
  // Without an id in the path the schema is empty, but the target still stands and the path rules
  // aren't tried.
  if (page.pageSpmKey === spmKeys.detail) return { page: "detail", pageSchema: productId() };
  if (page.pageSpmKey === spmKeys.home) return { page: "home", pageSchema: "" };
  return page.pageSpmKey === spmKeys.search ? searchTarget(page) : undefined;
}

/** The app shows marketing pages in its web view. */
export function marketingTarget() {
  const isMarketing =
    location.pathname.startsWith("/marketing") ||
    [b2bSaleHost, preReleaseActivityHost].includes(location.host);
  // Pages already on the sale or pre-release host have no counterpart to switch to, and keep their
  // own URL.
  return isMarketing ? webViewTarget(marketingUrlOnSaleHost() ?? location.href) : undefined;
}

function glimpsaTarget(page: Page): AppTarget | undefined {
  const link =
    (isGlimpsaPage(page) || page.pageSpmKey.includes(pageCodes.showroom)) &&
    glimpsaLink(page, { url: location.href });
  // Cuts at the first "?" only, since a keyword may hold another: `…glimpsa?biz=seo&keyword=a b?`
  // leaves `biz=seo&keyword=a b?`.
  return link ? { page: "glimpsa", pageSchema: link.slice(link.indexOf("?") + 1) } : undefined;
}

/** What the app shows in place of this page. The open-in-app library knows further pages, of two ranks. */
export const currentPageTarget = (
  page: Page,
  further: { shop?: AppTarget; bySpm?: AppTarget } = {},
): AppTarget =>
  glimpsaTarget(page) ??
  further.shop ??
  marketingTarget() ??
  further.bySpm ??
  targetBySpm(page) ??
  targetByPath(page);
