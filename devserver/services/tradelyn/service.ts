/*
 * Lists the routes of the business site: its phone pages, the files that make it an installable
 * app, and the static host's scripts, styles and images. Each page route joins a path to a view,
 * which writes the content for `pageRoute` to put into the page's shell. The static host answers
 * from built files or sends the browser on to the image host.
 */
import { b2bAppIcon, b2bMobileHost, b2bSaleHost, b2bStaticHost } from "../../../src/shared/settings/b2b.ts";
import { imageHost } from "../../../src/shared/settings/images.ts";
import { file, json, type Marketplace, type Service, type ServiceRequest } from "../../server/api.ts";
import { imageRoute } from "../images/image-routes.ts";
import { drawings } from "./images.ts";
import { redirectTo } from "./redirect-to.ts";
import { pageRoute } from "./site-pages.ts";
import * as views from "./views.ts";

/**
 * Manifest and service worker are served on both, since a browser ties a service worker to the
 * origin it came from.
 */
const pageHosts = [b2bMobileHost, b2bSaleHost];

const manifest = {
  name: "Tradelyn",
  short_name: "Tradelyn",
  start_url: "/?setPwaModel=true",
  display: "standalone",
  theme_color: "#1558d6",
  background_color: "#ffffff",
  icons: [{ src: b2bAppIcon, sizes: "any", type: "image/svg+xml" }],
};

/** The business site's phone pages, and its static host. */
export const service: Service = {
  routes: [
    pageRoute("tradelyn-home", b2bMobileHost, "/", views.home),
    pageRoute("tradelyn-search", b2bMobileHost, "/trade/search", views.search),
    pageRoute("tradelyn-product", b2bMobileHost, "/product/:id/:name", views.product),
    pageRoute("tradelyn-messages", b2bMobileHost, "/pxoHistory", views.messages),
    pageRoute("tradelyn-deals", b2bSaleHost, "/harvest", views.deals),
    { host: pageHosts, path: "/manifest.json", handle: () => json(manifest) },
    {
      host: pageHosts,
      path: "/service-worker.js",
      handle: () => file("./service-worker.js", import.meta.url),
    },

    {
      host: b2bStaticHost,
      path: "/js/6v/biz/common/store-proxy/store-proxy2.html",
      handle: () => file("./store-proxy.html", import.meta.url),
    },
    { host: b2bStaticHost, path: "/@g/*", handle: serveBuiltFile },
    {
      host: b2bStaticHost,
      path: "/@img/*",
      handle: ({ url }, marketplace) => redirectTo(marketplace, imageHost, url.pathname.replace("/@img", "")),
    },
    imageRoute("tradelyn", drawings),
  ],
};

async function serveBuiltFile({ params: { "*": path = "" } }: ServiceRequest, { content }: Marketplace) {
  const body = await content.file(path);
  if (body === undefined) return undefined;
  // The pages are on other hosts, and browsers run a module script from another origin only with
  // such a header.
  const headers = { "access-control-allow-origin": "*" };
  return { body, type: path.endsWith(".css") ? "css" : "js", verbatim: true, headers };
}
