import {
  androidPackage,
  appGalleryCode,
  appGalleryHost,
  appLinkHost,
  appStoreHost,
  appStoreId,
  b2bAppIcon,
  b2bAppScheme,
  b2bMobileHost,
  playStoreHost,
} from "../../../src/shared/settings/b2b.ts";
import {
  corsHeaders,
  escapeHtml,
  html,
  json,
  type Marketplace,
  type Route,
  type ServiceRequest,
} from "../../server/api.ts";
import { redirectTo } from "../tradelyn/redirect-to.ts";

/** What a phone without the app gets for the app's links: the stores, and the app-link host's web fallback. */
export const storeRoutes: Route[] = [
  storeRoute("Google Play", playStoreHost, "/store/apps/details", ({ id }) => id === androidPackage),
  storeRoute("App Store", appStoreHost, `/app/apple-store/id${appStoreId}`, () => true),
  storeRoute("AppGallery", appGalleryHost, "/appDetail", ({ id }) => id === appGalleryCode),
  { host: appLinkHost, path: "/dynamiclink", handle: followDynamicLink },
  {
    host: appLinkHost,
    path: "/*",
    handle: ({ url }, marketplace) => redirectTo(marketplace, b2bMobileHost, url.pathname + url.search),
  },
];

/** The app's page in the store of the visitor's phone. */
export const storeLinkFor = ({ headers }: ServiceRequest): [host: string, path: string] =>
  headers["user-agent"]?.includes("Android")
    ? [playStoreHost, `/store/apps/details?id=${androidPackage}`]
    : [appStoreHost, `/app/apple-store/id${appStoreId}`];

/** Notes the click. A visitor goes on to the store; a page that only reports the click gets JSON. */
function followDynamicLink(request: ServiceRequest, marketplace: Marketplace) {
  const { query, headers } = request;
  const isValid = Boolean(query.schema?.startsWith(b2bAppScheme) && query.click_id);
  if (isValid) marketplace.records.collect(request);
  if (!isValid || !headers.accept?.includes("text/html")) {
    return json({ success: isValid }, { status: isValid ? 200 : 400, headers: corsHeaders(request) });
  }
  return redirectTo(marketplace, ...storeLinkFor(request));
}

function storeRoute(
  name: string,
  host: string,
  path: string,
  isOurApp: (query: ServiceRequest["query"]) => boolean,
): Route {
  return {
    host,
    path,
    handle: ({ query }) => (isOurApp(query) ? storePage(name, query.referrer) : undefined),
  };
}

/** Shows what the store would hand to the app. */
function storePage(name: string, referrer = "") {
  const pairs = [...new URLSearchParams(referrer)].map(
    ([key, value]) => `<dt>${escapeHtml(key)}</dt><dd>${escapeHtml(value)}</dd>`,
  );
  return html(`<!doctype html>
<html lang="en">
<meta name="viewport" content="width=device-width">
<title>${name}</title>
<style>
  body { margin: 24px; font: 15px/1.5 system-ui, sans-serif; color: #1b2333 }
  img { border-radius: 18px }
  dt { font-weight: 700 }
  dd { margin: 0 0 8px; color: #525c6e; word-break: break-all }
</style>
<main>
<img src="${b2bAppIcon}" width="80" height="80" alt="">
<h1>Tradelyn on ${name}</h1>
<p>On a phone, the store would open here.${pairs.length ? " The app learns this on its first start:" : ""}</p>
<dl>${pairs.join("")}</dl>
</main>`);
}
