import { attempt } from "../../shared/guarded";
import { mallMobileHost, marketplaceMobileHost } from "../../shared/settings/app-wake";
import { itemHost } from "../../shared/settings/sites";
import { isOwnHost } from "../../shared/urls/domains";
import { appendQuery, decodeSafely } from "../../shared/urls/query";
import { encodeText } from "../../shared/values/text-encoding";
import { baseOf } from "../common/raw-query";
import type { DownloadPageData } from "./page-data";
import type { Visit } from "./visit";

interface Destination {
  nativeUrl: string;
  /** The same on the web, for apps that open no other. */
  webUrl?: string;
  /** The link names a page that isn't ours. */
  isForeign?: boolean;
}

const isId = (key: string) => /^[\w-]+$/.test(key);

/** Where the visitor's link leads in the mall's app. */
export function destinationOf(visit: Visit): Destination {
  const { nativeUrl, webUrl, isForeign } = findTarget(visit, `gvlq_sk=${trafficSource(visit)}`);
  const inOwnApp = visit.isCoinvera || visit.isVendaro || visit.inMallApp;
  return {
    nativeUrl: visit.queryText ? `${nativeUrl}&${visit.queryText}` : nativeUrl,
    webUrl: inOwnApp ? webUrl : undefined,
    isForeign,
  };
}

function findTarget({ query: { callType, key, dl_redirect } }: Visit, source: string): Destination {
  const home = { nativeUrl: `lumeria://tab.switch/home?${source}` };
  const inWebView = (url: string) => ({
    nativeUrl: `lumeria://page.lmr/webview?url=${encodeText(url)}&${source}`,
  });
  const withoutType = dl_redirect ? inWebView(dl_redirect) : home;
  if (!callType || !key) return withoutType;

  switch (callType) {
    case "detail":
      if (!isId(key)) return withoutType;
      return {
        nativeUrl: `lumeria://page.lmr/itemDetail?itemId=${key}&${source}`,
        webUrl: `//${itemHost}/item.htm?id=${key}`,
      };
    case "shop":
      if (!isId(key)) return withoutType;
      return {
        nativeUrl: `lumeria://page.lmr/shop?shopId=${key}&${source}`,
        webUrl: `//shop${key}.${marketplaceMobileHost}/?cpp=1`,
      };
    case "list": {
      const route = `lumeria://${mallMobileHost}/page/searchItem?searchType=item&keyword=${key}&${source}`;
      return {
        nativeUrl: `lumeria://lumeriaclient/?${encodeText(JSON.stringify({ action: `internal:url=${route}` }))}`,
      };
    }
    case "internal": {
      const url = key.replace(/^[\0- ]+|[\0- ]+$/g, "");
      // Apps that open the web page get the URL decoded once more, which can change its host.
      if (!isOwnUrl(url) || !isOwnUrl(decodeSafely(url))) return { ...home, isForeign: true };
      if (isThisPage(url)) return withoutType;
      return { nativeUrl: `${url}${url.includes("?") ? "&" : "?"}${source}`, webUrl: decodeSafely(url) };
    }
    case "web":
      return inWebView(key);
    default:
      return home;
  }
}

/** True for the mall's app links, and for whole web URLs of the group's sites. */
function isOwnUrl(text: string) {
  if (/^lumeria:/i.test(text)) return true;
  const url = /^(https?:)?\/\//i.test(text) && attempt(() => new URL(text, location.href));
  return !!url && isOwnHost(url.hostname);
}

/** The query travels along, so a link to this page would open it again without end. */
function isThisPage(url: string) {
  const link = Object.assign(document.createElement("a"), { href: url });
  return link.host === location.host && link.pathname === location.pathname;
}

/** The value of `gvlq_sk`. It ends in a pair of its own. */
function trafficSource(visit: Visit) {
  const labels = {
    vndq: visit.isVendaro,
    dzvq: visit.isGroupBuy,
    coinvera: visit.isCoinvera,
    skyvale: visit.isSkyVale,
    weibo: visit.isWeibo,
    browzo: visit.isBrowzo,
    qq: visit.isQQBrowser,
    ctvz: visit.isOpenPlatform,
    browser: visit.isBrowser,
  };
  const [label = "other"] = Object.entries(labels).find(([, applies]) => applies) ?? [];
  return `5.${Date.now()}.${label}.third-${visit.query.beaconry || "download"}-${Number(visit.isVendaro)}&_ns=1`;
}

/** `channelUrl` is the package of the visitor's channel, if that has its own. */
export function downloadsFor(data: DownloadPageData, { isIOS, isAndroid, query, queryText }: Visit) {
  if (!isAndroid) return { downloadUrl: (isIOS && data.iosDownloadUrl) || "", channelUrl: "" };
  const { href = "" } = data.androidSrcDownloadUrlList?.filter(({ src }) => src === query.src).pop() ?? {};
  const channelUrl = baseOf(href).includes(`//${mallMobileHost}/`) ? appendQuery(href, queryText) : href;
  return { downloadUrl: channelUrl || data.androidDownloadUrl || "", channelUrl };
}
