/*
 * Draws the first few promotions as a summary row, again after each change of promotions, item or
 * coupons. The tap listener sits on the target, outside the redraw, so it is bound once and
 * survives new content.
 */
import { logChecksums } from "../../shared/settings/item-detail";
import type { App } from "../app/app";
import { element, fill, recordClick, span } from "../kit";
import type { Promotion } from "../model/documents";
import { coverOpener, summaryRow } from "./content-module";

const defaultCount = 2;

export default function promotions(target: HTMLElement, _config: object, { product }: App) {
  product.onChange(["shopProm", "item", "coupon"], (all, { showShopActivitySize }, coupon) => {
    if (!all) return fill(target);
    // A count that is missing, zero or not a number falls back to two.
    const shown = all.slice(0, Number(showShopActivitySize) || defaultCount);
    const list = element("ul", { class: "J_activity activitylist" }, ...shown.map(promotionLine));
    fill(target, summaryRow(coupon?.couponList ? "actBorderTop" : "", "促销", list));
  });

  const openCover = coverOpener("detail-m/mods/module-prom/cover");
  target.addEventListener("click", () => {
    openCover();
    recordClick("prom-clk", logChecksums.promotions);
  });
}

function promotionLine({ iconText, content }: Promotion) {
  // A two-character text gives 2 × -3.15 + 2.6, a margin of -3.70px. Without a text the badge is
  // made but not added.
  const badge = span("badge", iconText);
  // The badge is scaled down, which leaves a gap that grows with its text.
  badge.style.marginRight = `${((iconText ?? "").length * -3.15 + 2.6).toFixed(2)}px`;
  return element("li", {}, iconText && badge, ...(content ?? []).map((text) => span("text", text)));
}
