/*
 * Builds the desktop shell of a channel page and describes the page to the build. The header's
 * strings are put together once, when the module loads. `html` then hands them to
 * `olderPageDocument`, along with the page tools, the styles, the flags and the ids of the
 * first-screen modules.
 */
import type { PageShell } from "../../build/pages.ts";
import { olderPageDocument } from "../../src/render/shell/older-page.ts";
import { globalMallSearchHost } from "../../src/shared/settings/channel-modules.ts";
import { imageGatewayHost } from "../../src/shared/settings/images.ts";
import { mallCartHosts } from "../../src/shared/settings/mall.ts";
import { mallHomeHost } from "../../src/shared/settings/sites.ts";
import styles from "./channel.css?inline";
import { pageId, pageLocation } from "./location.ts";

/**
 * Without a scheme, so it follows the page's own. The channel links and the search form share it,
 * and both send their words as `q`.
 */
const searchUrl = `//${globalMallSearchHost}/search_product.htm`;

/**
 * Each name is the label and the query at once. It is percent-encoded for the address but goes
 * into the label as it stands, so it must hold no markup characters.
 */
const channelLinks = ["进口超市", "全球直邮", "官方直营", "品牌馆", "新品首发"]
  .map((name) => `<a href="${searchUrl}?q=${encodeURIComponent(name)}">${name}</a>`)
  .join("");

const header = `<header class="masthead" data-spm="masthead">
<div class="top-links"><div class="lmr-hk-wrap"><a href="//${mallHomeHost}/">Lumeria 首页</a><a href="//${mallCartHosts[0]}/cart/myCart.htm">购物车</a></div></div>
<div class="lmr-hk-wrap brand-row">
<h1>Lumeria Global<small>原装进口 全世界</small></h1>
<form role="search" action="${searchUrl}"><input name="q" type="search" aria-label="搜索进口商品" placeholder="车厘子 / 蜂蜜 / 咖啡豆"><button>搜进口</button></form>
</div>
<nav class="channel-nav" aria-label="频道"><div class="lmr-hk-wrap"><div class="left-links">${channelLinks}</div></div></nav>
</header>`;

export const page: PageShell = {
  title: "Cross-border channel on a PC",
  about: "A page of component modules: category flyouts, banner, category panels, floating bar and footer.",
  ...pageLocation,
  device: "desktop",
  html: (tools) =>
    olderPageDocument(tools, {
      kind: "component",
      device: "pc",
      title: "Lumeria Global - 原装进口 全世界",
      pageId,
      viewport: "width=1230",
      // A design unit is a pixel.
      flags: { __vyxa_adapter: { type: "px", ratio: 750 } },
      firstScreenModules: [
        "@orvq/orvqmod-mosaiko-hk-header/index-pc",
        "@orvq/pmod-mosaiko-hk-banner-pc-vyxa/index-pc",
        "@orvq/pmod-mosaiko-hk-cat-panel-pc-vyxa/index-pc",
      ],
      head: `<link rel="preconnect" href="//${imageGatewayHost}">`,
      styles,
      header,
    }),
};
