/*
 * Gives links that lead out of the campaign a simple page to land on. The handlers differ in their
 * heading and in when they step aside, but each shows the same full list of goods from the
 * fixtures. The goods become list entries, and `page` puts them into one complete HTML document
 * with its styles.
 */
import type { Goods } from "../../../pages/shared/module-data.ts";
import { globalMallSearchHost } from "../../../src/shared/settings/channel-modules.ts";
import { dailyOfflinePage, offlineMiniApp } from "../../../src/shared/settings/channel-pages.ts";
import { mallSearchHost } from "../../../src/shared/settings/mall.ts";
import { mallHomeHost } from "../../../src/shared/settings/sites.ts";
import { categoryListHost, searchHost } from "../../../src/shared/settings/top-bar.ts";
import { allGoods } from "../../fixtures/goods.ts";
import { escapeHtml, html, type Marketplace, type Service, type ServiceRequest } from "../../server/api.ts";

/** Gives the campaign's links somewhere to lead. Any real page on these hosts takes over. */
export const service: Service = {
  routes: [
    { host: "www.vendaro.*", path: "/", handle: showMarketplaceHome },
    { host: searchHost, path: "/search", handle: showAllGoods },
    { host: categoryListHost, path: "/browse/*", handle: showAllGoods },
    { host: [mallHomeHost, mallSearchHost, globalMallSearchHost], path: "/*", handle: showOtherPath },
    { host: dailyOfflinePage.host, path: dailyOfflinePage.path, handle: showAfterCampaign },
    { host: offlineMiniApp.host, path: "/", handle: showAfterCampaign },
  ],
};

/** A page that has been added since the start is known only now. */
async function showOtherPath(request: ServiceRequest, { content }: Marketplace) {
  // Undefined leaves the address to the real page. The check is made on each request, so no
  // restart is needed after adding one.
  return (await content.pageAt(request.url)) ? undefined : showAllGoods(request);
}

/**
 * The search text changes only the heading: `?q=tea` shows every item under "tea". An empty `q`
 * stays empty, as the default applies only when it is absent.
 */
function showAllGoods({ query }: ServiceRequest) {
  // Escaped once here, because `page` and the `h1` both insert the heading as markup.
  const heading = escapeHtml(query.q ?? "全部商品");
  return page(heading, `<h1>${heading}</h1><ul>${allGoods.map(listEntry).join("")}</ul>`);
}

/**
 * Uses a fixed heading, so a query on this address has no effect.
 */
function showMarketplaceHome() {
  return page("Vendaro", `<h1>Vendaro</h1><ul>${allGoods.map(listEntry).join("")}</ul>`);
}

/**
 * Serves both addresses for the time after the campaign, with a fixed heading in place of a search
 * text.
 */
function showAfterCampaign() {
  const heading = "活动已结束，看看今日好货";
  return page(heading, `<h1>${heading}</h1><ul>${allGoods.map(listEntry).join("")}</ul>`);
}

/**
 * The fields go into the markup as they are, so the fixtures must hold text that is valid HTML.
 */
const listEntry = ({ image, title, price, link }: Goods) =>
  `<li><a href="${link}"><img src="${image}" alt="" loading="lazy">${title}<b class="price">¥${price}</b></a></li>`;

/**
 * Both arguments are inserted as HTML, so a caller has to escape whatever comes from a request.
 * The grid needs no breakpoints: at the full 640px four columns fit (4 × 150 + 3 × 12 = 636), and
 * on a 375px phone, with 343px left inside the padding, two.
 */
const page = (title: string, content: string) =>
  html(`<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${title}</title>
<style>
  body { max-width: 640px; margin: 0 auto; padding: 16px; font: 15px/1.6 sans-serif; color: #333 }
  h1 { font-size: 20px }
  img { width: 100%; border-radius: 12px }
  ul { display: grid; grid-template-columns: repeat(auto-fill, minmax(150px, 1fr)); gap: 12px; padding: 0; list-style: none }
  a { color: inherit; text-decoration: none }
  .price { display: block; color: #e1251b; font-size: 20px; font-weight: 700 }
</style>
${content}`);
