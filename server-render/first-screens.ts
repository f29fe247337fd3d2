import { fileURLToPath } from "node:url";
import { inlinePrograms } from "../build/inline-programs.ts";
import { loadFresh } from "../build/load-fresh.ts";
import { cookieString, type PageDocument, readPageDocument, type Screen } from "../src/pagedata/api.ts";
import { withTimeout } from "../src/shared/async/with-timeout.ts";
import { decodeSafely } from "../src/shared/urls/query.ts";
import { isTrue } from "../src/shared/values/flags.ts";
import { MarkupCache, withoutVisit } from "./markup-cache.ts";
import { type BuiltFiles, compileComponents } from "./module-files.ts";
import { type RenderedPage, renderedPages } from "./pages.ts";
import { filesFor, renderScreen } from "./render.ts";

export interface Request {
  /** The page's name in the manifest. */
  page: string;
  url: string;
  /** The visitor's: "phone" or "pc"; see `deviceOf`. */
  device: string;
  /** The visitor's `Cookie` header. */
  cookies?: string;
  /**
   * The page's first screen, as the page-data service delivers it for a device and for the visitor's region and
   * delivery area: both arguments are fields of its requests. Some pages have a screen for one device only.
   */
  screen: (device: string, cookie: string) => Promise<PageDocument | undefined>;
}

/** The device for which a page is rendered. The page checks it, and renders itself where it is another. */
export const deviceOf = (userAgent = "") =>
  /Mobile/.test(userAgent) && !/iPad/.test(userAgent) ? "phone" : "pc";

/**
 * For each document that a server writes for one visitor: it holds their address or their visit's page-view id. On the
 * way back, browsers take even an outdated copy, unless it varies by everything; "no-store" would also cost the
 * back/forward cache.
 */
export const documentHeaders = { "cache-control": "private, no-cache", vary: "*" };

const filler = fileURLToPath(new URL("./fill-document.ts", import.meta.url));
/** The build compiles the inline scripts in it. */
const loadFiller = () => loadFresh<typeof import("./fill-document.ts")>(filler, [inlinePrograms]);

/** Compiles what no built file holds. Otherwise the first request does it. */
export const compileLayer = () => Promise.all([compileComponents(), loadFiller()]);

/** Puts first screens into the documents of pages. One instance serves all visitors. */
export class FirstScreens {
  private cache = new MarkupCache();
  private loggedErrors = new WeakSet<object>();

  /** A page that would have to wait longer is sent without. */
  constructor(public limitMs = 300) {}

  /** The page's document with its first screen; as it was, if that can't be had in time. */
  async addTo(document: string, files: BuiltFiles, request: Request) {
    const filled = this.fill(document, files, request).catch((error) => {
      this.logOnce(request.page, error);
      return document;
    });
    return withTimeout(filled, this.limitMs, () => document);
  }

  /** All visitors who share a render share its error. */
  private logOnce(page: string, error: unknown) {
    const key = Object(error);
    if (!this.loggedErrors.has(key)) console.error(`${page} could not be rendered on the server:`, error);
    this.loggedErrors.add(key);
  }

  private async fill(document: string, files: BuiltFiles, request: Request) {
    const page = renderedPages.get(request.page);
    const found = page && isWanted(request.url) && (await this.render(files, page, request));
    if (!found) return document;
    const { fillDocument } = await loadFiller();
    return fillDocument(document, page, found, request.url);
  }

  /** The markup alone, and the data that it was made from. */
  async render(files: BuiltFiles, page: RenderedPage, { url, cookies, ...request }: Request) {
    const wantedUntil = Date.now() + this.limitMs;
    const device = page.kind === "component" ? page.device : request.device;
    // A copy: the caller may send the same data to others.
    const screen = readPageDocument(structuredClone(await request.screen(device, visitorCookies(cookies))));
    if (!screen || !showsModules(screen, device)) return undefined;
    const shared = withoutVisit(screen);
    const visit = { url: markupUrl(url, page), device };
    const code = filesFor(files, page, shared).map(({ file }) => file);
    const markup = await this.cache.get({ screen: shared, ...visit, code }, wantedUntil, () =>
      renderScreen(files, page, shared, visit, this.limitMs),
    );
    return markup === undefined ? undefined : { markup, screen, device };
  }
}

/** `zvh_ssr=off` turns it off. A page that the app pre-loads starts from a snapshot, and nobody sees it yet. */
function isWanted(url: string) {
  const query = new URL(url).searchParams;
  const form = query.get("zvh_ssr") ?? "document";
  return form === "document" && query.get("_bzq_preload") !== "true";
}

/**
 * A page that has ended leads on, and one for the app shows a PC only a code: no floor is to flash up before. One that
 * lacks modules asks for its data by itself, since it has a fallback.
 */
const showsModules = ({ modules, pageInfo }: Screen, device: string) =>
  modules.length > 0 &&
  pageInfo?.pageStatus !== "over" &&
  !(device === "pc" && isTrue(pageInfo?.$pageConfig?.enablePcQrCode));

/** What the page itself would tell the service of its visitor. */
function visitorCookies(header = "") {
  const pairs = header.split(/; */);
  return cookieString(undefined, (name) => {
    const pair = pairs.find((one) => one.startsWith(`${name}=`));
    return pair && decodeSafely(pair.slice(name.length + 1));
  });
}

function markupUrl(url: string, { markupParams }: RenderedPage) {
  const { origin, pathname, searchParams } = new URL(url);
  const query = new URLSearchParams();
  for (const name of markupParams) {
    const value = searchParams.getAll(name).pop();
    if (value) query.set(name, value);
  }
  return `${origin}${pathname}${query.size ? `?${query}` : ""}`;
}
