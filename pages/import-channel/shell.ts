/*
 * Describes a phone page to the build and puts its document together from a fixed header, a bottom
 * bar and the modules of the first screen. Markup and module styles are worked out once, on load,
 * and `html` passes them on with the page tools.
 */
import type { PageShell } from "../../build/pages.ts";
import { olderPageDocument } from "../../src/render/shell/older-page.ts";
import { globalMallSearchHost, importChannelPackages } from "../../src/shared/settings/channel-modules.ts";
import { mallCartHosts } from "../../src/shared/settings/mall.ts";
import { mallHomeHost } from "../../src/shared/settings/sites.ts";
import { firstScreenStyles } from "../channel-marketplace/shell/first-screen-styles.ts";
import { componentFlags, heroImageUrl, pageId, pageLocation } from "./location.ts";
import styles from "./shell.css?inline";

/**
 * The drawing is hidden from screen readers, so a button that shows nothing else needs an
 * `aria-label`, as the back and more buttons have.
 */
const icon = (path: string) => `<svg viewBox="0 0 24 24" aria-hidden="true"><path d="${path}"/></svg>`;

const searchUrl = `//${globalMallSearchHost}/search_product.htm`;
const cartUrl = `//${mallCartHosts[0]}/cart/myCart.htm`;

// In the shell, not a module: the header script looks for these buttons before any module is drawn.
const header = `<header class="pmod-mosaiko-jinkou-header" data-spm="header"><div class="mosaiko-jinkou-merged-header">
<button id="gobackBtn" class="J_hideHeader_gobackBtn" aria-label="返回">${icon("M15 4l-8 8 8 8")}</button>
<h1 class="mui-header-title">进口好物</h1>
<a class="search" href="${searchUrl}">搜全球好货</a>
<button id="more-icon" aria-label="更多">${icon("M4 12h1M11.5 12h1M19 12h1")}</button>
<div class="more-wrapper"><a href="//${mallHomeHost}/">商城首页</a><a href="${cartUrl}">购物车</a><button id="shareBtn">分享</button></div>
</div></header>`;

/**
 * The first link leads to this page itself, hence `aria-current`. It holds the path alone, so it
 * stays on the host that serves the page.
 */
const footer = `<nav class="pmod-mosaiko-jinkou-bottom-bar" data-spm="bottom" aria-label="底部导航">
<a class="item" href="${pageLocation.path}" aria-current="page">${icon("M4 11l8-7 8 7v9h-6v-6h-4v6H4z")}首页</a>
<a class="item" href="${searchUrl}">${icon("M4 4h6v6H4zM14 4h6v6h-6zM4 14h6v6H4zM14 14h6v6h-6z")}分类</a>
<a class="item" href="${cartUrl}">${icon("M2 4h3l3 12h11l2-9H6M9 20h1M17 20h1")}购物车</a>
</nav>`;

const firstScreenModules = ["import-banner", "category-links", "coupon-strip", "goods-pairs"];
/**
 * The CSS goes into the page and the ids go out as `loadedCss`. Both have to come from the same
 * call, or the page would name styles as loaded that it doesn't hold.
 */
const moduleStyles = firstScreenStyles(firstScreenModules);

export const page: PageShell = {
  title: "Import channel",
  about: "A phone page of component modules. In the app, its own header takes the place of the title bar.",
  ...pageLocation,
  device: "phone",
  isTemplate: true,
  samples: { "In a browser": "", "In the app": "?as=app", "Rendered in the browser": "?zvh_ssr=off" },
  // The shell's own styles come before the modules', so a module's rule wins over a shell rule of
  // equal weight.
  html: (tools) =>
    olderPageDocument(tools, {
      kind: "component",
      device: "phone",
      title: "进口好物",
      pageId,
      flags: componentFlags,
      loadedCss: moduleStyles.ids,
      heroImageUrl,
      firstScreenModules: firstScreenModules.map((name) => `@orvq/pmod-${name}/index`),
      scripts: ["import-title-bar", "import-header"],
      scriptModules: ["@orvq/mui-mvndq-breezel/index", "@orvq/mui-import-solution/webbased/onload"],
      knownModules: ["@orvq/mui-h2-refresh/index"],
      outsidePackages: importChannelPackages,
      // Browsers have a back button of their own. The header's script hides this one too late for the first paint.
      head: `<meta id="BZQ.Meta.Nav.HideNavBar"><meta id="hideNativeHeader">
<script>if (!__inApp) document.documentElement.className = "in-browser";</script>`,
      styles: styles + moduleStyles.css,
      header,
      footer,
    }),
};
