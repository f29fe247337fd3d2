/*
 * Builds the HTML snippets of the mall's pages once, when the module loads, and keeps them in a
 * map for lookup. Word lists are written as strings with spaces between the words; links turns
 * them into search links, and columns wraps those in titled sections. goodsGrid does the same for
 * a range of the fixture goods.
 */
import { renderSVG } from "uqr";
import { mallHomeHosts, mallSearchHost } from "../../../src/shared/settings/mall.ts";
import { goods } from "../../fixtures/goods.ts";

/**
 * A space ends a word, so a label can't contain one. The word is encoded for the address but
 * stands unescaped as the label, so it must not contain markup.
 */
const links = (words: string) =>
  words
    .split(" ")
    .map(
      (word) =>
        `<li><a href="//${mallSearchHost}/search_product.htm?q=${encodeURIComponent(word)}">${word}</a></li>`,
    )
    .join("");

const columns = (groups: Record<string, string>) =>
  Object.entries(groups)
    .map(([title, words]) => `<section class="sn-column"><h2>${title}</h2><ul>${links(words)}</ul></section>`)
    .join("");

/**
 * The count is a number of goods, not an end position: goodsGrid(6, 12) asks for twelve goods from
 * position 6, just after the six of goodsGrid(0, 6).
 */
export const goodsGrid = (from: number, count: number) =>
  `<ul class="goods-grid">${goods(from, count)
    .map(
      ({ link, image, title, detail, price, sold }) =>
        `<li><a href="${link}"><img src="${image}" alt="" width="200" height="200"><h3>${title}</h3><p>${detail}</p><b>¥${price}</b><small>${sold}</small></a></li>`,
    )
    .join("")}</ul>`;

/** The pieces of HTML that editors keep for the mall's pages, by "group/name". */
export const fragments = new Map(
  Object.entries({
    "lmrbase/global_qrcode": `<div class="menu-bd sn-qrcode">${renderSVG(`https://${mallHomeHosts[0]}/`)}<p>扫码逛手机版</p></div>`,
    "lmrbase/hd_sub_nav": links("生鲜 粮油 茶酒 零食 礼盒"),
    "lmrbase/sn_seller_support": columns({
      商家: "商家入驻 商家规则 运营服务 商家工具",
      帮助: "帮助中心 问商友",
    }),
    "lmrbase/sn_hk_seller_support": columns({ 海外商家: "全球招商 跨境规则 保税仓配" }),
    "lmrbase/sn_sitemap": columns({
      热点推荐: "年货节 产地直发 新品首发 品牌闪购 会员专享 积分换购",
      行业市场: "时令水果 肉禽蛋奶 海鲜水产 粮油调味 茶叶酒水 休闲零食",
      服务指南: "帮助中心 品质保障 特色服务 七天退换 配送范围 联系客服",
    }),
    "lmrbase/sn_seller_sitemap": columns({ 经营: "店铺管理 商品发布 营销中心 数据中心" }),
    "lmrbase/sn_hk_sitemap": columns({ 全球好物: "进口水果 进口酒水 进口零食 海外直邮" }),
    "lmrbase/mui_felisco_version": "1.0.0",
    "lmrmarket/floor_fresh": goodsGrid(0, 6),
    "lmrmarket/floor_pantry": goodsGrid(6, 12),
    "lmrmarket/floor_gifts": goodsGrid(30, 12),
  }),
);
