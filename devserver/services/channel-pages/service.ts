import { inlineJson } from "../../../build/document.ts";
import { ability } from "../../../pages/channel-cross-border/ability.ts";
import { channelPages } from "../../../pages/channel-cross-border/channel.ts";
import { mallSolution } from "../../../src/loader/api.ts";
import type { PageDocument } from "../../../src/pagedata/api.ts";
import { apmHosts, crossBorderFallbackHost } from "../../../src/shared/settings/channel-pages.ts";
import { asString } from "../../../src/shared/values/objects.ts";
import {
  corsHeaders,
  html,
  json,
  type Marketplace,
  type Service,
  type ServiceRequest,
} from "../../server/api.ts";
import { showInApp } from "../apps/show-in-app.ts";
import { type ApiRequest, GatewayError, requiredString } from "../gateway/api.ts";
import { fallbackScript, parseFallbackPath } from "../page-data/fallback-files.ts";
import { channelScreen, findContent } from "./documents.ts";
import { qrRoutes } from "./qr-page.ts";
import { renderOnServer, type Visit } from "./server-renderer.ts";

/**
 * The cross-border channel: its pages, their data and their fallback files. With "zvh_ssr=document" in a page's
 * URL its first screen is rendered into the document, with "zvh_ssr=data" into its data.
 */
export const service: Service = {
  routes: [
    ...Object.values(channelPages).map(({ host, path }) => ({ host, path, handle: servePage })),
    { host: crossBorderFallbackHost, path: "/bottom/*", handle: fallbackFile },
    { host: Object.values(apmHosts), path: "/api/apm/upload", handle: collectTestRun },
    ...qrRoutes,
  ],
  gatewayApis: [{ name: "gatx.lmg.jumbrel.api.pagerecommendservice", handle: nextScreen }],
};

/** Undefined when it fails: the page then renders itself. */
function tryRender(marketplace: Marketplace, screen: PageDocument, visit: Visit) {
  const pipeline = { kind: "cross-border", solution: mallSolution, ability } as const;
  return renderOnServer(marketplace, pipeline, screen, visit).catch((error) => {
    console.error(`${visit.url} could not be rendered on the server:`, error);
    return undefined;
  });
}

async function servePage(request: ServiceRequest, marketplace: Marketplace) {
  const { url, query, headers } = request;
  const page = findContent(url.href);
  const shell = (await marketplace.content.pages()).find(
    ({ host, path }) => host === page?.host && path === page.path,
  );
  if (!page || !shell) return undefined;

  async function renderedRoot(content: NonNullable<typeof page>) {
    const userAgent = headers["user-agent"] ?? "";
    const device = /Mobile/.test(userAgent) || query.as ? "phone" : "pc";
    const screen = await channelScreen(marketplace, content, { device, excludes: [] });
    const markup = screen && (await tryRender(marketplace, screen, { url: url.href, device, userAgent }));
    const data = `beforeInitData = Date.now(); __ssrType = "docSsr"; __INIT_DATA = ${inlineJson(screen)};`;
    return markup && `<main id="root">${markup}</main>\n<script>${data}</script>`;
  }

  const [document, root] = await Promise.all([
    marketplace.content.renderPage(shell),
    query.zvh_ssr === "document" && renderedRoot(page),
  ]);
  return html(showInApp(request, root ? document.replace('<main id="root"></main>', () => root) : document));
}

async function nextScreen(request: ApiRequest, marketplace: Marketplace) {
  const url = requiredString(request, "url");
  const device = requiredString(request, "device");
  const page = findContent(url);
  if (requiredString(request, "fcGroup") !== "lmg-fc-handler" || !page) {
    throw new GatewayError("FAIL_BIZ_PAGE_NOT_FOUND::页面不存在");
  }
  const excludes = asString(request.data.excludes).split(";").filter(Boolean);
  const screen = await channelScreen(marketplace, page, {
    device,
    excludes,
    pvuuid: asString(request.data.pvuuid) || undefined,
  });
  if (!screen) throw new GatewayError("FAIL_BIZ_NO_MORE_MODULES::没有更多模块");

  const hasShell = Object.values(channelPages).some(({ id }) => id === page.id);
  if (hasShell && !excludes.length && new URL(url).searchParams.get("zvh_ssr") === "data") {
    const markup = await tryRender(marketplace, screen, { url, device });
    Object.assign(screen, { ssrHitBucket: 1 }, markup ? { html: markup } : { failApp: ["ssr"] });
  }
  return { resultValue: screen };
}

async function fallbackFile(request: ServiceRequest, marketplace: Marketplace) {
  const file = parseFallbackPath(request, /^device=/);
  const page = file && findContent(Buffer.from(file.name, "base64").toString("latin1"));
  if (!page) return undefined;
  const { device = "", excludes } = file.params;
  const screen = await channelScreen(marketplace, page, { device, excludes: excludes?.split(";") ?? [] });
  // A file serves all visitors, so it belongs to no page view.
  return screen && fallbackScript(file.name, file.params, { ...screen, pvuuid: undefined });
}

function collectTestRun(request: ServiceRequest, { records }: Marketplace) {
  if (request.method === "POST") records.collect(request);
  return json({ success: true }, { headers: corsHeaders(request) });
}
