/*
 * Builds the five pages of the business site from one document. `sitePage` ties a layout to a
 * page's description, and `siteDocument` turns the layout into markup once the tools are there.
 * The pages' markup differs only in the body's `data-spm` and in whether the page script is told
 * of the open-in-app library. Comments in head and body mark the places for settings and content.
 */
import type { PageShell, PageTools } from "../../build/pages.ts";
import { footerRelease } from "../../src/b2bmobile/api.ts";
import { b2bMobileHost, b2bSaleHost, b2bStaticHost } from "../../src/shared/settings/b2b.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import styles from "./site.css?inline";

/**
 * Holds all that sets one page's markup apart from another's; the rest of the document is shared.
 */
interface Layout {
  /** The page's b-code, by which footer and library know it. */
  spm: string;
  /** The drainage service may hand this page to the open-in-app library. */
  hasLibrary?: boolean;
}

/** The server writes the content, so it never waits for a script. */
function siteDocument(tools: PageTools, { spm, hasLibrary }: Layout) {
  // The library gets no script element here. Its address travels as `data-library` on the page
  // script, which reads it from `document.currentScript` and loads the library later. Without the
  // flag the attribute is missing and the page script leaves the library out. The leading space
  // parts it from `src`.
  const library = hasLibrary ? ` data-library="${tools.scripts("open-in-app")}"` : "";
  // Deferred scripts run in document order, and this order matters: the page script must be
  // listening for `POPUP_MANAGER_READY` before the footer starts. If it missed the event, the
  // library would wait for the full three seconds. The inline script in the head runs before all
  // of them, so its globals are already set.
  return tools.document({
    title: "Tradelyn",
    lang: "en",
    meta: { "data-spm": "a2706", "theme-color": "#1558d6" },
    preconnect: [imageHost, b2bStaticHost],
    styles,
    head: `<link rel="manifest" href="/manifest.json">
<script>
__BB_time1 = Date.now();
assestsVersion = { globalFooter: ${tools.inline(footerRelease)} };
</script>
<!-- settings -->`,
    bodyAttributes: { "data-spm": spm },
    body: `<!-- content -->
<script defer src="${tools.scripts("tallyx")}"></script>
<script defer src="${tools.scripts("tradelyn-page")}"${library}></script>
<script defer src="${tools.scripts("global-footer")}"></script>`,
  });
}

/**
 * `page` is spread last so that its `host` can replace the default, as the deals page does. `html`
 * is left out of the parameter's type, so a page can't bring a document of its own.
 */
const sitePage = (layout: Layout, page: Omit<PageShell, "html" | "host"> & { host?: string }): PageShell => ({
  host: b2bMobileHost,
  device: "phone",
  isTemplate: true,
  html: (tools) => siteDocument(tools, layout),
  ...page,
});

/**
 * Messages and deals leave out `hasLibrary`, so no library address reaches their page script. The
 * samples are only queries to open a page with; the shell's markup is the same for each.
 */
export const pages: Record<string, PageShell> = {
  "tradelyn-home": sitePage(
    { spm: "8172434", hasLibrary: true },
    {
      title: "Tradelyn home",
      about:
        "The business site, promoting its app. The footer runs only with a phone's user agent: emulate one.",
      path: "/",
      samples: {
        "The footer promotes": "?bucket=footer&lang=en_US&showForce=true&not_auto_evoke=true",
        "And tries the app by itself": "?bucket=footer",
        "The library promotes": "?bucket=library&lang=en_US&showForce=true",
        "Its sheet": "?bucket=library_sheet&showForce=true",
        "In Arabic": "?lang=ar_SA&showForce=true",
        "One-tap sign-in": "?third-one-tap-login=true",
        "From a Facebook advertisement": "?third-one-tap-login=true&src=snscpm",
      },
    },
  ),
  "tradelyn-search": sitePage(
    { spm: "wap_new_search", hasLibrary: true },
    {
      title: "Tradelyn search",
      about: "Results whose items try the app first.",
      path: "/trade/search",
      samples: { Tea: "?SearchText=tea", "Nothing found": "?SearchText=turbines" },
    },
  ),
  "tradelyn-product": sitePage(
    { spm: "7835515", hasLibrary: true },
    {
      title: "Tradelyn product",
      about: "A product with buttons that lead into the app, or to its store.",
      path: "/product/1600101/orange.html",
    },
  ),
  "tradelyn-messages": sitePage(
    { spm: "im-chat" },
    { title: "Tradelyn messages", about: "The inbox, which offers web push.", path: "/pxoHistory" },
  ),
  "tradelyn-deals": sitePage(
    { spm: "themepagelp" },
    {
      title: "Tradelyn deals",
      about: "A marketing page on another host. An affiliate's click here is still known on the main host.",
      host: b2bSaleHost,
      path: "/harvest",
      samples: { "From an affiliate": "?cps=click-42" },
    },
  ),
};
