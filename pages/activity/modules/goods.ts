/*
 * Turns goods into rows of markup with a known height each. init drops goods without an id, makes
 * a card of each of the others and deals the cards out in pairs.
 */
import { escapeHtml, type MarkupRow, PageModule } from "../../../src/render/base/page-module";
import type { Goods } from "../../shared/module-data";
import { trackedLink } from "./tracked-link";

const columns = 2;
const rowHeight = 268;

/** Goods in two columns. */
export default class GoodsRows extends PageModule<{ items?: Goods[] }> {
  override init({ items }: { items?: Goods[] }) {
    const cards = Array.isArray(items) ? items.filter((item) => item.itemId).map(card) : [];
    // Without a single card the module hides itself and returns no rows.
    if (!cards.length) this.$hide();
    const rows: MarkupRow[] = [];
    // splice takes cards off the front, so the loop ends: five goods give rows of 2, 2 and 1.
    while (cards.length) {
      rows.push({
        row: `<div class="goods-row">${cards.splice(0, columns).join("")}</div>`,
        height: rowHeight,
      });
    }
    return rows;
  }
}

function card(goods: Goods, index: number) {
  const { image, title, detail, price, sold } = escapeHtml({ ...goods, labels: [] });
  // Positions count from 1, over the goods that are left after filtering.
  return `<a ${trackedLink("goods", goods.link, goods.itemId, index + 1)}>
<img class="h2-lazyload" src="${PageModule.imgPlaceHolder}" data-src="${image ?? ""}" alt="">
<h3>${title ?? ""}</h3><p>${detail ?? ""}</p><p>${price ? `<strong>¥${price}</strong>` : ""}${sold ?? ""}</p></a>`;
}
