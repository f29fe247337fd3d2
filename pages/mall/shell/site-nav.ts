/*
 * Builds the navigation bar of the mall's front page as one string, on load. `menu` wraps a title
 * and a body into a list item with a button and a panel. The body comes from `menuItems`, for
 * several labelled addresses, or from `lead`, for a single search link.
 */
import { marketplaceHomeHosts } from "../../../src/shared/settings/mall.ts";
import { searchUrl, urls } from "../../shared/mall-links.ts";

/**
 * The entries appear in the order they are written. A label that is a whole number would break
 * that, since JavaScript lists such keys first.
 */
const menuItems = (items: Record<string, string>) =>
  Object.entries(items)
    .map(([text, url]) => `<a role="menuitem" href="${url}">${text}</a>`)
    .join("");

const menu = (
  className: string,
  title: string,
  body: string,
  bodyClass = "",
) => `<li class="sn-menu ${className}">
<button type="button" class="menu-hd">${title}</button><div class="menu-bd ${bodyClass}">${body}</div></li>`;

/**
 * The paths are joined on without a slash, so `urls.memberCentre` has to end in one.
 */
const memberMenu = menuItems({
  会员中心: urls.memberCentre,
  我的积分: `${urls.memberCentre}point/all`,
  我的消息: `${urls.memberCentre}message/lumeriaer`,
});
const favouritesMenu = menuItems({
  收藏的宝贝: searchUrl("收藏的宝贝"),
  收藏的店铺: searchUrl("收藏的店铺"),
});
const lead = (text: string) => `<a class="sn-lead" href="${searchUrl(text)}">${text}</a>`;

/** The bar as the server writes it. Every link works before any script, and without. */
export const siteNav = `<nav id="site-nav" aria-label="网站导航"><div id="sn-bd" class="page-width">
<p id="login-info"><span class="until-known"><a class="sn-login" href="${urls.login}">请登录</a></span></p>
<ul class="sn-quick-menu">
${menu("j_MyVendaro", "我的Lumeria", memberMenu)}
<li><a id="J_SnMyBrand" href="${searchUrl("我关注的品牌")}">我关注的品牌</a></li>
<li class="sn-cart"><a class="sn-cart-link" href="${urls.cart}">购物车</a></li>
${menu("sn-favorite", "收藏夹", favouritesMenu)}
<li class="sn-mobile"><button type="button" class="menu-hd">手机版</button></li>
<li><a href="//${marketplaceHomeHosts[0]}/">Vendaro</a></li>
${menu("sn-seller j_SellerCenter", "商家支持", lead("商家中心"), "sn-seller-lazy")}
${menu("sn-sitemap", "网站导航", lead("全部商品分类"), "sn-sitemap-lazy")}
</ul></div></nav>`;
