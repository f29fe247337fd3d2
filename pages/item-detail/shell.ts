/*
 * Writes the template of the phone page for one item: a bar with tabs, places for gallery, summary
 * and content, and the scripts. One seed serves twice, in the page as `g_config.seed` and here for
 * `planCombos`, which names the script files to write into the markup. The order of the body
 * matters, as each script relies on the markup, data and scripts above it.
 */
import type { PageShell } from "../../build/pages.ts";
import { bootModules } from "../../src/itemdetail/page-parts.ts";
import { moduleIds } from "../../src/itemdetail/published.ts";
import styles from "../../src/itemdetail/styles/page.css?inline";
import { planCombos } from "../../src/loader/api.ts";
import { earlyPaint, loaderScript } from "../../src/loader/shell.ts";
import { imageHost } from "../../src/shared/settings/images.ts";
import { mallCartHosts } from "../../src/shared/settings/mall.ts";
import { itemHost, mallHomeHost } from "../../src/shared/settings/sites.ts";
import showFirstImage from "./inline/first-image.ts?inline";
import { documentsMarker, sampleItems } from "./server.ts";

/** In the order in which they build on each other. The page logger comes last of all; its records wait for it. */
const libraries = ["faultline2", "breezel", "rozadere", "page-seed", "gatx", "orvq", "code-tracker"];

/** The data loader asks for its transports by these ids. */
const transports = ["mui/fetch/jsonp", "mui/fetch/fetch"];

/** Fetched while the visitor reads, so that the first tap doesn't wait. */
const prefetched = ["detail-m/mods/sku/index"];

/** Taps wait for some modules, so a file that hangs has to count as failed. */
const moduleTimeoutSeconds = 15;

/**
 * Each entry holds the `data-tab` value, the id to jump to and the label. The last one becomes a
 * link to `#desc` with the tab `p-desc`.
 */
const tabs = [
  ["p-summary", "top", "商品"],
  ["p-review", "review", "评价"],
  ["p-recommend", "recommend", "推荐"],
  ["p-desc", "desc", "详情"],
].map(([tab, id, label]) => `<a href="#${id}" data-tab="${tab}">${label}</a>`);

const cartIcon =
  '<svg width="22" height="22" viewBox="0 0 24 24" aria-hidden="true"><path d="M2.5 4h2.7l2.3 11.5h11L21 7.5H6M9 19.5v.5M17 19.5v.5"/></svg>';

export const page: PageShell = {
  title: "Item page",
  about: "One item of the mall: choose a variant, put it into the cart, buy it.",
  host: itemHost,
  path: "/item.htm",
  device: "phone",
  isTemplate: true,
  samples: Object.fromEntries(Object.entries(sampleItems).map(([label, id]) => [label, `?id=${id}`])),
  // The marker has to stand above the first inline script, since the first-image code reads
  // `_DATA_Detail` as soon as it runs. That code also looks up `J_gallery`, so the gallery's
  // element must come earlier too.
  html(tools) {
    // The fields after the spread win over any of the same name from the tools.
    const seed = {
      ...tools.seed([...moduleIds, ...transports]),
      comboMaxFileNum: 40,
      timeout: moduleTimeoutSeconds,
      crossorigin: true,
    };
    // With these addresses in the markup, the browser can fetch the boot modules without waiting
    // for the loader to ask. They are written after the loader's script and before `item-boot`.
    const programScripts = planCombos(seed, bootModules).scripts;
    // The prefetch checks for `window.rozadere` first, so a library file that didn't arrive causes
    // no second error there.
    return tools.document({
      title: "商品详情",
      meta: { "data-spm": "a222m" },
      bodyAttributes: { "data-spm": "7628550" },
      preconnect: [imageHost],
      styles,
      body: `${earlyPaint}<header class="top-bar">
<a class="brand" href="//${mallHomeHost}/">Lumeria</a>
<nav aria-label="页面内容">${tabs.join("")}</nav>
<div id="J_smartloader"></div>
<a class="to-cart" href="//${mallCartHosts[0]}/cart/myCart.htm" aria-label="购物车">${cartIcon}</a>
</header>
<main>
<div id="J_smartjump"></div>
<div id="J_gallery" class="gallery"></div>
<div id="J_summary" class="summary"><p class="notice start-notice" role="alert">页面没有加载出来<a href="">重试</a></p></div>
<div id="J_content"></div>
</main>
${documentsMarker}
<script>
g_config = { data_start: Date.now(), seed: ${tools.inline(seed)} };
${showFirstImage()}
</script>
${loaderScript(tools.scripts(...libraries))}
${[...programScripts, tools.scripts("item-boot")].map((url) => `<script src="${url}" crossorigin></script>`).join("\n")}
<script>
if (window.rozadere) require(${tools.inline(prefetched)});
</script>
<script src="${tools.scripts("tallyx")}" async crossorigin></script>`,
    });
  },
};
