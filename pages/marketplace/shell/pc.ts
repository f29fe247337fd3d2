/*
 * Builds the marketplace's front page for desktops out of strings. The header, the welcome panel
 * and the footer are put together once, when the module loads; html() then sets them around the
 * shared hero, aisles and goods floor, and asks its tools for the script URLs. The page can be
 * read, searched and left for the sign-in page before any script has run.
 */
import type { PageShell } from "../../../build/pages.ts";
import { topBarContainer } from "../../../src/mallnav/api.ts";
import barStyles from "../../../src/mallnav/top-bar/styles/top-bar.css?inline";
import { marketplaceHomeHosts } from "../../../src/shared/settings/mall.ts";
import { mallHomeHost, marketplaceDomain } from "../../../src/shared/settings/sites.ts";
import { customerServiceHost, subdomains } from "../../../src/shared/settings/top-bar.ts";
import styles from "../styles/pc.css?inline";
import { aisles, asyncScript, goodsFloor, hero, searchForm, searchLink } from "./parts.ts";

/**
 * The shell is served at the first host of the list; the others play no part here.
 */
const [host] = marketplaceHomeHosts;
/** Without scripts, this is the way to sign in. */
const accountUrl = `//${subdomains.account}.${marketplaceDomain}/my_vendaro.htm`;

const hotQueries = ["车厘子", "五常大米", "大闸蟹", "火锅底料", "明前龙井", "每日坚果"];

const header = `<header class="masthead page-width"><h1 class="logo"><a href="/">Vendaro</a></h1>
<div>${searchForm}<p class="hot-queries">${hotQueries.map((words) => searchLink(words)).join("")}</p></div>
<p class="region">配送至<b id="region">中国大陆</b></p></header>`;

/**
 * In the first news item 查干湖开网， is shown but not searched for: the query is 冬捕湖鲜 alone.
 */
const welcome = `<section class="welcome"><h2 id="greeting">Hi，你好</h2><p>一个账号，购物车和消息随身带</p>
<a id="sign-in" class="button" href="${accountUrl}">登录</a>
<h3>公告</h3><ul id="news">
<li>${searchLink("冬捕湖鲜", "查干湖开网，")}</li><li>${searchLink("新米上市", "五常稻花香")}</li>
<li><a href="//${customerServiceHost}/">春节期间发货安排</a></li></ul></section>`;

const footer = `<footer class="page-footer"><p><a href="//${mallHomeHost}/">Lumeria</a><a href="//${customerServiceHost}/">帮助中心</a></p>
<p>© Vendaro</p></footer>`;

export const pcPage: PageShell = {
  title: "Marketplace front page",
  about:
    "The marketplace's top bar: sign-in, messages, cart, site map with the region, suggestions, side bar.",
  host,
  path: "/",
  device: "desktop",
  // The inline script in the head sets its globals before the async scripts in the body can run.
  // The bar's styles come after the page's own, so they win where specificity is equal.
  html: (tools) =>
    tools.document({
      title: "Vendaro - 逛得开心，买得放心",
      viewport: "width=1024",
      meta: { "data-spm": "a21bo" },
      bodyAttributes: { "data-spm": "2017" },
      styles: styles + barStyles,
      head: "<script>g_config = { appId: 1 }; SUPER_BOWL_IS_SHOW = true;</script>",
      body: `${topBarContainer}
${header}
<main class="page-width"><div class="showcase"><div>${hero}${aisles}</div>${welcome}</div>
${goodsFloor}</main>
${footer}
${asyncScript(tools, "tessel", "vndq-global", "vendaro-home")}
${asyncScript(tools, "vendaro-goods", "tallyx")}`,
    }),
};
