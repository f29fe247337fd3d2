import { inlineJson } from "../build/document.ts";
import type { PageDocument } from "../src/pagedata/api.ts";
import { withTimeout } from "../src/shared/async/with-timeout.ts";
import { isTrue } from "../src/shared/values/flags.ts";
import { MarkupCache, withoutVisit } from "./markup-cache.ts";
import type { BuiltFiles } from "./module-files.ts";
import { type RenderedPage, renderedPages } from "./pages.ts";
import { filesFor, renderScreen } from "./render.ts";
import { guardScreen, postponeScripts, startAfterPaint } from "./take-over.ts";

export interface Request {
  /** The page's name in the manifest. */
  page: string;
  url: string;
  /** "phone" or "pc"; see `deviceOf`. */
  device: string;
  /** The page's first screen, as the page-data service delivers it. */
  screen: () => Promise<PageDocument | undefined>;
}

/** Query parameters that change the markup. No other one reaches it. */
const markupParams = [
  "ssrThrowError",
  "hckj_phone_ear_height",
  "hckj_phone_ear_color",
  "hckj_tab_bar_height",
];

/** The device for which a page is rendered. The page checks it, and renders itself where it is another. */
export const deviceOf = (userAgent = "") =>
  /Mobile/.test(userAgent) && !/iPad/.test(userAgent) ? "phone" : "pc";

/** Puts first screens into the documents of pages. One instance serves all visitors. */
export class FirstScreens {
  private cache = new MarkupCache();

  /** A page that would have to wait longer is sent without. */
  constructor(public limitMs = 300) {}

  /** The page's document with its first screen; as it was, if that can't be had in time. */
  async addTo(document: string, files: BuiltFiles, request: Request) {
    const page = renderedPages.get(request.page);
    if (!page || !isWanted(request.url)) return document;
    const content = this.render(files, page, request).catch((error) => {
      console.error(`${request.url} could not be rendered on the server:`, error);
      return undefined;
    });
    const found = await withTimeout(content, this.limitMs, () => undefined);
    return found ? insert(document, page, found, request.device) : document;
  }

  /** The markup alone, and the data that it was made from. */
  async render(files: BuiltFiles, page: RenderedPage, { url, device, screen: getScreen }: Request) {
    const screen = await getScreen();
    if (!screen || !showsModules(screen, device)) return undefined;
    const shared = withoutVisit(screen);
    const visit = { url: withMarkupParams(url), device };
    const code = filesFor(files, page, shared).map(({ file }) => file);
    const markup = await this.cache.get({ screen: shared, ...visit, code }, () =>
      renderScreen(files, page, shared, visit, this.limitMs),
    );
    return { markup, screen };
  }
}

/** `zvh_ssr=off` turns it off. A page that the app pre-loads starts from a snapshot, and nobody sees it yet. */
function isWanted(url: string) {
  const query = new URL(url).searchParams;
  const form = query.get("zvh_ssr") ?? "document";
  return form === "document" && query.get("_bzq_preload") !== "true";
}

/** A page that has ended leads on, and one for the app shows a PC only a code: no floor is to flash up before. */
const showsModules = ({ pageInfo }: PageDocument, device: string) =>
  pageInfo?.pageStatus !== "over" && !(device === "pc" && isTrue(pageInfo?.$pageConfig?.enablePcQrCode));

function withMarkupParams(url: string) {
  const { origin, pathname, searchParams } = new URL(url);
  const query = new URLSearchParams([...searchParams].filter(([name]) => markupParams.includes(name)));
  return `${origin}${pathname}${query.size ? `?${query}` : ""}`;
}

/** The empty element that takes the markup, and what is put into it. */
const places = {
  pipeline: {
    empty: '<main id="root"></main>',
    filled: (markup: string) => `<main id="root">${markup}</main>`,
  },
  component: {
    empty: '<div class="mui-mosaiko-page"></div></main>',
    filled: (markup: string) =>
      `<div class="mui-mosaiko-page"><div class="client-ssr-page">${markup}</div></div></main>`,
  },
};

function insert(
  document: string,
  { kind }: RenderedPage,
  { markup, screen }: { markup: string; screen: PageDocument },
  device: string,
) {
  const { empty, filled } = places[kind === "component" ? "component" : "pipeline"];
  if (!document.includes(empty)) throw new Error(`The document has no ${empty}.`);
  const [before = "", rest = ""] = document.split(empty);
  const [behind = "", end = ""] = rest.split("</body>");
  return `${before}${filled(markup)}
<script>${guardScreen(device)}</script>${postponeScripts(behind)}<script>${startAfterPaint(inlineJson(screen))}</script>
</body>${end}`;
}
