// Where a phone without the app ends up.
import {
  appMarketUrl,
  liveAppStoreUrl,
  mallAndroidDownloadUrl,
  mallAppPackage,
  mallAppStoreUrl,
  mallMobileHost,
  marketplaceAndroidDownloadUrl,
  marketplaceDownloadUrl,
  marketplaceIPadStoreUrl,
  marketplaceIPhoneStoreUrl,
  marketplaceMobileHost,
  marketplaceUniversalLink,
  wakeImageUrl,
  wakeScriptHost,
} from "../../../src/shared/settings/app-wake.ts";
import { escapeHtml, html, type Route, redirect, type ServiceRequest, text } from "../../server/api.ts";
import { transitPath } from "./stars.ts";
import { ownUrl } from "./token-jump.ts";

/**
 * In lower case, these are also the names of the icons that `landing` shows.
 */
type App = "Vendaro" | "Lumeria";

/**
 * Makes a route from a full URL out of the settings. Its query and hash are dropped, so a handler
 * that depends on them must read the request's query, as the app market's does with `pkgname`.
 */
function at(url: string, handle: Route["handle"]): Route {
  const { host, pathname } = new URL(url);
  return { host, path: pathname, handle };
}

/**
 * Puts `heading` and `content` into the page without escaping. Callers must escape whatever comes
 * from the request.
 */
const landing = (app: App, heading: string, content: string) =>
  html(`<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${heading}</title>
<style>
  body { margin: 72px 24px; font: 15px/1.6 system-ui, sans-serif; color: #1f2328; text-align: center }
  h1 { font-size: 22px }
  p { color: #646b78 }
  a { display: block; max-width: 280px; margin: 16px auto; padding: 10px; border: 1px solid; border-radius: 24px; color: #d03f00; text-decoration: none }
  a:first-of-type { background: #d03f00; color: #fff }
</style>
<main>
<img src="${wakeImageUrl(app.toLowerCase())}" width="96" height="96" alt="">
<h1>${heading}</h1>
${content}
</main>`);

const store = (app: App, name: string) =>
  landing(app, `${app} - ${name}`, "<p>在手机上，这里会打开应用商店。</p>");

/**
 * The file name shown is the path that was requested, hence the escaping.
 */
const androidPackage = (app: App) => (request: ServiceRequest) =>
  landing(app, `${app} - Android`, `<p>在手机上，这里会下载 ${escapeHtml(request.url.pathname)}。</p>`);

function downloadPage({ headers, query }: ServiceRequest) {
  // A browser without "Android" in its user agent, or a request without that header, gets the
  // iPhone store's link.
  const isAndroid = headers["user-agent"]?.includes("Android");
  // If `ownUrl` gives nothing, the page leaves out the link that continues on the web.
  const target = ownUrl(query.targetUrl);
  return landing(
    "Vendaro",
    "下载手机Vendaro",
    `<p>大牌试用，每日爆款更多福利等你来</p>
<a href="${isAndroid ? marketplaceAndroidDownloadUrl : marketplaceIPhoneStoreUrl}">立即下载</a>
${target ? `<a href="${escapeHtml(target.href)}">继续浏览网页版</a>` : ""}`,
  );
}

/** With the app, the system would have taken the link before it got here. */
function followUniversalLink({ query }: ServiceRequest) {
  // Both parameters must hold: a `redirectUrl` that `ownUrl` accepts, and a `smburl` that starts
  // with the app's scheme. Otherwise the answer is a 400, not a redirect.
  const next = ownUrl(query.redirectUrl);
  return next && query.smburl?.startsWith("vndqopen://")
    ? redirect(next.href)
    : text("This link needs smburl, and a redirectUrl of ours.", { status: 400 });
}

/**
 * The store pages ignore the query, except the app market's, which answers for the mall app's
 * package alone. For the mall's Android download just the host comes from the setting; any path
 * below `/android/` is taken.
 */
export const landingRoutes: Route[] = [
  at(`https://${marketplaceUniversalLink}`, followUniversalLink),
  at(marketplaceDownloadUrl, downloadPage),
  { host: wakeScriptHost, path: transitPath, handle: downloadPage },
  ...[marketplaceIPhoneStoreUrl, marketplaceIPadStoreUrl, liveAppStoreUrl].map((url) =>
    at(url, () => store("Vendaro", "App Store")),
  ),
  at(mallAppStoreUrl, () => store("Lumeria", "App Store")),
  at(appMarketUrl, ({ query }) =>
    query.pkgname === mallAppPackage ? store("Lumeria", "应用市场") : undefined,
  ),
  at(marketplaceAndroidDownloadUrl, androidPackage("Vendaro")),
  { host: new URL(mallAndroidDownloadUrl).host, path: "/android/*", handle: androidPackage("Lumeria") },
  { host: mallMobileHost, path: "/download/package", handle: androidPackage("Lumeria") },
  {
    host: `*.${marketplaceMobileHost}`,
    path: "/",
    // The shop's id is read from the host name: `shop123.` at its start gives 123. The pattern
    // allows word characters and hyphens only, so the id needs no escaping in the heading. Other
    // subdomains get undefined instead of a page.
    handle({ url }) {
      const [, id] = /^shop([\w-]+)\./.exec(url.hostname) ?? [];
      return id ? landing("Vendaro", `店铺 ${id}`, "<p>这里是店铺的网页版。</p>") : undefined;
    },
  },
];
