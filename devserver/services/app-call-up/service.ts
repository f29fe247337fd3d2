/*
 * Serves small scripts at the CDN addresses where pages expect other teams' code. Several
 * addresses may lead to one script, as with the smart banner's three.
 */
import { smartBannerLoaderPath, uaCollectorUrl } from "../../../src/shared/settings/app-wake.ts";
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { marketplaceAssetsHost, webViewBridgeUrl } from "../../../src/shared/settings/item-detail.ts";
import { file, type Service } from "../../server/api.ts";

/**
 * Gives a handler that reads the script lying next to this module on each request, so the name
 * must match a file here.
 */
const fake = (name: string, headers?: Record<string, string>) => () =>
  file(`./${name}.js`, import.meta.url, { headers });
/** As all modules on the CDN. */
const cors = { "access-control-allow-origin": "*" };
/**
 * The base gives a scheme to a URL that starts with `//`; only the host and path are used.
 */
const collector = new URL(uaCollectorUrl, "https://any");
const bridge = new URL(webViewBridgeUrl, "https://any");

/** Fakes of the scripts with which other teams lead a visitor into the apps. */
export const service: Service = {
  routes: [
    { host: marketplaceAssetsHost, path: "/app/callbeam/core/s.js", handle: fake("smart-banner") },
    { host: assetsHost, path: smartBannerLoaderPath, handle: fake("smart-banner") },
    { host: assetsHost, path: "/app/smartbanner/loader/index.js", handle: fake("smart-banner") },
    { host: collector.host, path: collector.pathname, handle: fake("ua-collector") },
    { host: assetsHost, path: "/mvndq/callapp-vendaro/0.0.18/*", handle: fake("call-app") },
    { host: assetsHost, path: "/mvndq/coinvera-app-utils/1.1.6/*", handle: fake("payment-app-utils", cors) },
    { host: bridge.host, path: bridge.pathname, handle: fake("web-view-bridge") },
  ],
};
