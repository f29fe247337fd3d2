/*
 * Serves the channel pages with their first screen already rendered into the document. A request
 * is matched to a built page shell, the data for its device is made, the shared renderer fills the
 * shell, and the app's script is added last if an app is asking. Another entry renders markup for
 * data that the caller already has, with the same renderer and files.
 */
import { channelPages } from "../../../pages/channel-cross-border/channel.ts";
import { pageLocation as campaignLocation } from "../../../pages/channel-marketplace/location.ts";
import { pageLocation as importLocation } from "../../../pages/import-channel/location.ts";
import {
  compileLayer,
  deviceOf,
  documentHeaders,
  FirstScreens,
  renderedPages,
} from "../../../server-render/api.ts";
import type { PageDocument } from "../../../src/pagedata/api.ts";
import { html, type Marketplace, type Route, type ServiceRequest } from "../../server/api.ts";
import { appOfUserAgent, isAppName } from "../apps/apps.ts";
import { showInApp } from "../apps/show-in-app.ts";
import type { ScreenRequest } from "../page-data/documents.ts";
import { isPageAt } from "../page-data/page-url.ts";
import { screensOf } from "../page-data/screens.ts";
import { channelScreen, findContent } from "./documents.ts";

/** Tests and measurements share a busy machine, and need the same page each time. */
const patienceMs = 10_000;

/**
 * Several pages may share a host and path pattern, so a route only leads to `servePage`, which
 * picks the shell by the full URL.
 */
export const pagesWithFirstScreen: Route[] = [
  campaignLocation,
  importLocation,
  ...Object.values(channelPages),
].map(({ host, path }) => ({ host, path, handle: servePage }));

class Renderer extends FirstScreens {}

function rendererOf(marketplace: Marketplace) {
  const renderer = marketplace.state(Renderer);
  // Under local names the renderer keeps its own limit.
  if (!marketplace.localNames) renderer.limitMs = patienceMs;
  return renderer;
}

/**
 * The compiled layer is awaited but not returned: it only has to be ready before rendering starts.
 */
async function builtFiles({ content }: Marketplace) {
  // What has to be compiled first is no part of a server's answer.
  const [{ modules }] = await Promise.all([content.manifest(), compileLayer()]);
  return { modules, read: (paths: string[]) => content.files(paths) };
}

/**
 * A page that matches the URL but isn't among `renderedPages` counts as not found.
 */
const shellAt = async ({ content }: Marketplace, url: string) =>
  (await content.pages()).find((page) => renderedPages.has(page.name) && isPageAt(page, url));

async function servePage(request: ServiceRequest, marketplace: Marketplace) {
  const { url, query, headers } = request;
  const shell = await shellAt(marketplace, url.href);
  // Without a shell, this handler gives no answer of its own.
  if (!shell) return undefined;
  // An app makes the device a phone, even if `?as=` names it in a PC's browser. Otherwise the user
  // agent decides.
  const isInApp = isAppName(query.as) || appOfUserAgent(headers["user-agent"]);
  const device = isInApp ? "phone" : deviceOf(headers["user-agent"]);
  const [document, files] = await Promise.all([
    marketplace.content.renderPage(shell),
    builtFiles(marketplace),
  ]);
  const filled = await rendererOf(marketplace).addTo(document, files, {
    page: shell.name,
    url: url.href,
    device,
    cookies: headers.cookie,
    // The renderer asks for the data through this callback and passes the device and cookie to
    // use. Empty `excludes` mean that the page has nothing yet, which yields the first screen.
    screen: (made, cookie) => firstScreen(marketplace, url.href, { device: made, cookie, excludes: [] }),
  });
  // Comes after the filling, so that the app's objects stand before the first script of the
  // finished document.
  return html(showInApp(request, filled), { headers: documentHeaders });
}

/**
 * Channel content goes first; other pages get their screens by URL. The result is undefined if
 * neither knows the page.
 */
async function firstScreen(marketplace: Marketplace, url: string, request: ScreenRequest) {
  const content = findContent(url);
  return content ? channelScreen(marketplace, content, request) : screensOf(marketplace, url)?.(request);
}

/** The markup for a screen's data; undefined when it can't be had. */
export async function renderScreen(
  marketplace: Marketplace,
  { url, device }: { url: string; device: string },
  screen: PageDocument,
) {
  const shell = await shellAt(marketplace, url);
  const page = shell && renderedPages.get(shell.name);
  if (!page) return undefined;
  try {
    // The data is there already, so the callback just hands it over.
    const request = { page: shell.name, url, device, screen: async () => screen };
    return (await rendererOf(marketplace).render(await builtFiles(marketplace), page, request))?.markup;
  } catch (error) {
    // A failed rendering is logged and costs only the markup; the caller gets undefined instead of
    // an exception.
    console.error(`${url} could not be rendered on the server:`, error);
    return undefined;
  }
}
