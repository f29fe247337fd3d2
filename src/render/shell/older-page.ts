// The document of an older page, for the `shell.ts` of its folder in pages/. It runs at build time.
import type { DocumentParts } from "../../../build/document.ts";
import type { PageTools } from "../../../build/pages.ts";
import { planCombos } from "../../loader/api.ts";
import { loaderScript, reportStartFailure, watchForBlankPage } from "../../loader/shell.ts";
import { behaviorSdkPackages } from "../../shared/settings/behavior-sdk.ts";
import { smartBannerPackages } from "../../shared/settings/channel-modules.ts";
import { imageHost } from "../../shared/settings/images.ts";
import { mallDomain } from "../../shared/settings/sites.ts";
import type { PageFlags } from "../core/page-flags.ts";

export interface OlderPage extends Omit<DocumentParts, "body"> {
  /** What its modules are. */
  kind: keyof typeof kinds;
  device: "phone" | "pc";
  /** Its id in the page builder. */
  pageId: string;
  /** Over the defaults: data from the service, with the title, background and loader seed in it. */
  flags?: PageFlags;
  /** Modules to fetch while the data is on its way. If the data names others, the page is slower, not wrong. */
  firstScreenModules?: string[];
  /** Ids of the style sheets that the shell has inline. */
  loadedCss?: string[];
  /** The same for the largest image. */
  heroImageUrl?: string;
  /** Further modules that the loader has to know, because page code asks for them by id. */
  knownModules?: string[];
  /** Loader packages that other teams ship. */
  outsidePackages?: Record<string, object>;
  /** Ids of scripts that run right before the page starts. */
  scripts?: string[];
  /** Modules that these need at once. */
  scriptModules?: string[];
  /** Markup before the page's modules, and after them. */
  header?: string;
  footer?: string;
}

const libraries = ["faultline2", "breezel", "rozadere", "page-seed", "tes"];

const loadedLateByAll = [
  "@orvq/mui-mvndq-breezel/index",
  "@orvq/mui-hybrid/index",
  "@orvq/mui-country-location/index",
];

/**
 * `opening` is all that it takes to request the page's data and draw it, except for the page's own modules.
 * `content` finds what a module has drawn; its container, box and exposure marker are there even if it throws.
 */
const kinds = {
  markup: {
    start: "markup-page-start",
    opening: [
      "@orvq/pmod-core-render/index-bundle",
      "@orvq/pmod-base/pevent",
      "@orvq/pmod-base/track/processor",
      "@orvq/mui-gatx/index",
      "@orvq/mui-cookie/index",
    ],
    loadedLate: ["@orvq/mui-fetch/jsonp"],
    globals: {},
    content: ".mui-mosaiko-module > :not(:empty)",
    container:
      '<section id="content"><div id="mallPage"></div><div class="mui-mosaiko-page"><style></style></div></section>',
  },
  component: {
    start: "component-page-start",
    // The gateway client leads the combo, because it is published as `eager`.
    opening: ["@orvq/pcom-gatx/index", "@orvq/pmod-core-render/index-vyxa", "@orvq/pcom-cookie/index"],
    loadedLate: ["@orvq/pcom-fetch/index", "@orvq/pcom-dynamic/index", "@orvq/pcom-pull-to-refresh/index"],
    globals: { __renderType: "web-based-vyxa" },
    content: ".mui-mosaiko-module > :not([data-track-type=exp])",
    container: '<div id="mallPage"></div><div class="mui-mosaiko-page"></div>',
  },
};

// The third probe fails on iOS 10. Whatever they give, the "-es6" builds are switched off on all pages for now.
const syntaxCheck = `try {
  ["(a = 0) => a", "let a = { ...{} }", "(function (a) { for (let a = 0; a < 1; a++); })", "(async function () {})"]
    .forEach(function (probe) { new Function(probe); });
  __supportsES6 = true;
} catch (error) {
  __supportsES6 = false;
}
__supportsES6 = false;`;

export function olderPageDocument(tools: PageTools, page: OlderPage) {
  const { inline } = tools;
  const { start, loadedLate, globals, container, content } = kinds[page.kind];
  const opening = [...kinds[page.kind].opening, ...(page.scriptModules ?? [])];
  const { firstScreenModules = [], knownModules = [], scripts = [], header = "", footer = "" } = page;
  const ids = [...opening, ...loadedLate, ...loadedLateByAll, ...firstScreenModules, ...knownModules];
  const seed = { ...tools.seed(ids, page.kind === "component" ? "component" : undefined), crossorigin: true };
  Object.assign(seed.packages, behaviorSdkPackages, smartBannerPackages, page.outsidePackages);

  const flags = {
    __detectedDevice: page.device,
    __useDataService: true,
    __useH5AsyncRender: true,
    __isZcache: false,
    ...globals,
    ...page.flags,
    g_config: { seed, loadedCss: page.loadedCss },
  };
  const logger = flags.__lazyloadScript ? [] : ["tallyx"];
  const blockingScripts = [...planCombos(seed, opening).scripts, tools.scripts(...scripts, start)];

  return tools.document({
    ...page,
    // The page core sends the page view, once the data has said which page this is.
    meta: { "zvh-pid": page.pageId, "statora-waiting": "MAN", ...page.meta },
    preconnect: [`h5api.m.${mallDomain}`, imageHost],
    head: `<script>
docStartTime = Date.now();
Object.assign(window, ${inline(flags)});
__inApp = /OrvqApp\\(/i.test(navigator.userAgent);
</script>${page.head ?? ""}`,
    body: `${header}<main id="root">${container}</main>${footer}
<script>
${watchForBlankPage(content, page.lang)}
beforeStartTime = Date.now();
${syntaxCheck}
</script>
${loaderScript(tools.scripts(...libraries, ...logger))}
${blockingScripts.map((url) => `<script src="${url}" crossorigin></script>`).join("\n")}
<script>
${page.heroImageUrl ? `new Image().src = ${inline(page.heroImageUrl)};` : ""}
if (window.rozadere) require(${inline(firstScreenModules)});
else ${reportStartFailure}
</script>`,
  });
}
