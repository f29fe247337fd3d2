/*
 * Turns grid items into the markup of a list. The tag `html` comes in as an argument and is passed
 * down to each helper, so every value is escaped unless it is markup from that same tag.
 */
import type { Html, Template } from "./cell-runtime";
import type { GridItem } from "./items";

/**
 * The tag escapes the quotes in this JSON, so it can stand inside a quoted attribute.
 */
const imageSize = JSON.stringify({ width: 468, height: 468 });

export const itemsTemplate: Template<{ list: GridItem[]; id: string }> = ({ list }, html) =>
  html`<ul class="pc-items-list">${list.map((item) => card(item, html))}</ul>`;

/**
 * The picture's address goes into `data-src`, so nothing is fetched until the cell has its images
 * checked.
 */
const card = (item: GridItem, html: Html) => html`<li class="pc-items-item ${item.rowClass}">
<a class="pc-items-item-a" href="${item.link}" target="_blank" rel="noopener">
<img class="pc-items-item-img" data-src="${item.picture}" data-rewrite="${imageSize}" alt="">
<div class="sell-info" style="background-color:${item.salesBackground}">月销${item.sales}件</div>
<div class="pc-items-item-title">${item.icon && html`<img class="icon-img" src="${item.icon.src}" alt="${item.icon.label}">`}${item.title}</div>
<div class="tip-con">${sellingPoint(item, html)}${couponBadge(item, html)}</div>
<div class="price-con"><span class="coupon-price-title">¥</span><span class="coupon-price-afterCoupon">${item.price}</span><del class="coupon-price-old">¥${item.oldPrice}</del></div>
</a></li>`;

/**
 * An empty text yields nothing, and so does the class when `coupon` is undefined.
 */
const sellingPoint = ({ sellingPoint: text, coupon }: GridItem, html: Html) =>
  text && html`<span class="vqdz-tip${coupon && " max-width"}">${text}</span>`;

const couponBadge = ({ coupon }: GridItem, html: Html) =>
  coupon &&
  html`<span class="coupon-icon"><i class="coupon-icon-l"></i>领${coupon}元券<i class="coupon-icon-r"></i></span>`;
