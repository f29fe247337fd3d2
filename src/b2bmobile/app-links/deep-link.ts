import { appLinkHost, b2bAppScheme, b2bMobileHost, b2bSaleHost } from "../../shared/settings/b2b";
import { secureScheme } from "../../shared/settings/url-parts";
import { hasOwn } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";
import type { Page } from "../common/page";

type AppPath = string | { ios: string; android: string };

const appPaths = {
  home: { ios: "iPhoneHome", android: "sc-home" },
  detail: "detail?id=",
  detailById: "detail?",
  ma: { ios: "myOrvanta", android: "sc-home?frag=MA" },
  list: "list",
  chat: "pxoTalking",
  messageList: { ios: "messageMain", android: "sc-home?frag=Messenger" },
  liveRoom: "liveRoom",
  liveRoomReply: "liveRoomReply",
  glimpsa: "glimpsa",
  webview: "goToWebView?url=",
} satisfies Record<string, AppPath>;

/** Opens the app where it is installed, and leads to the store elsewhere. The pairs follow. */
export const dynamicLinkBase = `${secureScheme}//${appLinkHost}/dynamiclink?`;

/** The id of the product that this page shows; empty on other pages. */
export function productId() {
  const match =
    /\/product\/(\d+)\//.exec(location.pathname) ?? /\/p-detail\/[^/]*-(\d+)/.exec(location.pathname);
  return match?.[1] ?? "";
}

/** For a marketing page of the main host, its URL on the sale host. */
export function marketingUrlOnSaleHost() {
  const prefix = `//${b2bMobileHost}/marketing/`;
  const isMarketing = location.href.startsWith(location.protocol + prefix);
  return isMarketing ? location.href.replace(prefix, `//${b2bSaleHost}/`) : undefined;
}

function pathOf(page: Page, appPage: string, morePaths: Record<string, AppPath>) {
  const paths: Record<string, AppPath> = { ...appPaths, ...morePaths };
  const path = (hasOwn(paths, appPage) ? paths[appPage] : undefined) ?? appPaths.home;
  return typeof path === "string" ? path : path[page.isAndroid ? "android" : "ios"];
}

/** The link to a page of the app; an unknown page is its home. `schema` holds the page's parameters, as they are. */
export function deepLink(
  page: Page,
  appPage: string,
  schema: string,
  morePaths: Record<string, AppPath> = {},
) {
  let link = b2bAppScheme + pathOf(page, appPage, morePaths);
  // With the product page's own schema the id stands twice, "id=1&1". The app reads it so.
  if (appPage === "detail" && productId()) link += `${productId()}&`;
  if (appPage === "webview" && !schema) link += encodeText(marketingUrlOnSaleHost() ?? "");
  // Some templates write an empty value with its quotes.
  if (!schema || schema === "''" || schema === '""') return link;
  return link + (link.includes("?") ? "" : "?") + schema;
}
