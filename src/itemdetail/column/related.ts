/*
 * Draws a card of links to the items of a series once `relatedAuctions` has loaded. The current
 * item is marked as the page the visitor is on and gets no address.
 */
import type { App } from "../app/app";
import { div, element, fill, link, span } from "../kit";

/** Other items of the same series. */
export default function related(target: HTMLElement, _config: object, app: App) {
  app.product.onLoad("relatedAuctions", (series) => {
    // Without a list of items the target stays as it is.
    if (!series?.items) return;
    const entries = series.items.map(({ itemId, current, itemNameList }) => {
      const names = (itemNameList ?? []).map((name) => span("", name));
      const entry = current
        ? element("a", { class: "current", "aria-current": "page" }, ...names)
        : link(app.itemHref(itemId), {}, ...names);
      return element("li", {}, entry);
    });
    const heading = element("h2", { class: "related-title" }, series.title);
    fill(target, div("card", heading, element("ul", {}, ...entries)));
  });
}
