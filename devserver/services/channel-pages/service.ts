/*
 * Answers a page's request for its next modules in two ways that meet in channelScreen: a gateway
 * call that names the page by its URL, and a fallback file whose base64 name decodes to what
 * findContent looks up. The gateway path throws a GatewayError when page or screen is missing,
 * while the file path answers undefined. Posted test runs go to the marketplace's records.
 */
import { channelPages } from "../../../pages/channel-cross-border/channel.ts";
import { apmHosts, crossBorderFallbackHost } from "../../../src/shared/settings/channel-pages.ts";
import { asString } from "../../../src/shared/values/objects.ts";
import { corsHeaders, json, type Marketplace, type Service, type ServiceRequest } from "../../server/api.ts";
import { type ApiRequest, GatewayError, requiredString } from "../gateway/api.ts";
import { fallbackScript, parseFallbackPath } from "../page-data/fallback-files.ts";
import { channelScreen, findContent } from "./documents.ts";
import { pagesWithFirstScreen, renderScreen } from "./first-screens.ts";
import { qrRoutes } from "./qr-page.ts";

/**
 * The pages that come with their first screen, and the cross-border channel's data and fallback files. With
 * "zvh_ssr=data" in a page's URL, that channel's first screen is rendered into its data.
 */
export const service: Service = {
  routes: [
    ...pagesWithFirstScreen,
    { host: crossBorderFallbackHost, path: "/bottom/*", handle: fallbackFile },
    { host: Object.values(apmHosts), path: "/api/apm/upload", handle: collectTestRun },
    ...qrRoutes,
  ],
  gatewayApis: [{ name: "gatx.lmg.jumbrel.api.pagerecommendservice", handle: nextScreen }],
};

async function nextScreen(request: ApiRequest, marketplace: Marketplace) {
  const url = requiredString(request, "url");
  const device = requiredString(request, "device");
  const page = findContent(url);
  if (requiredString(request, "fcGroup") !== "lmg-fc-handler" || !page) {
    throw new GatewayError("FAIL_BIZ_PAGE_NOT_FOUND::页面不存在");
  }
  // Splitting an empty string gives one empty entry, so the filter is what makes "no excludes" an
  // empty list. The check for a first screen below relies on that length; "a;;b" becomes a and b.
  const excludes = asString(request.data.excludes).split(";").filter(Boolean);
  const screen = await channelScreen(marketplace, page, {
    device,
    excludes,
    pvuuid: asString(request.data.pvuuid) || undefined,
    cookie: asString(request.data.cookie),
  });
  if (!screen) throw new GatewayError("FAIL_BIZ_NO_MORE_MODULES::没有更多模块");

  // Rendering needs three things: a page listed in channelPages, no excluded modules, which marks
  // the first request, and the URL parameter. Later requests get data alone.
  const hasShell = Object.values(channelPages).some(({ id }) => id === page.id);
  if (hasShell && !excludes.length && new URL(url).searchParams.get("zvh_ssr") === "data") {
    const html = await renderScreen(marketplace, { url, device }, screen);
    // Changes the screen object in place, so the returned value carries the result. When no HTML
    // comes back, failApp names "ssr" and the data is still delivered.
    Object.assign(screen, { ssrHitBucket: 1 }, html ? { html } : { failApp: ["ssr"] });
  }
  return { resultValue: screen };
}

async function fallbackFile(request: ServiceRequest, marketplace: Marketplace) {
  const file = parseFallbackPath(request, /^device=/);
  // A path that does not parse gives a falsy file, which skips the decoding and ends in undefined
  // at the next check.
  const page = file && findContent(Buffer.from(file.name, "base64").toString("latin1"));
  if (!page) return undefined;
  const { device = "", excludes } = file.params;
  const screen = await channelScreen(marketplace, page, { device, excludes: excludes?.split(";") ?? [] });
  // A file serves all visitors, so it belongs to no page view.
  return screen && fallbackScript(file.name, file.params, { ...screen, pvuuid: undefined });
}

function collectTestRun(request: ServiceRequest, { records }: Marketplace) {
  // Other methods, such as a preflight, leave no record but get the same answer with its CORS
  // headers.
  if (request.method === "POST") records.collect(request);
  return json({ success: true }, { headers: corsHeaders(request) });
}
