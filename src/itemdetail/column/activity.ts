/*
 * Draws the trade-in row and redraws it whenever the product's entrances change. An offer with
 * neither text nor icon clears the row, so one that is withdrawn later leaves nothing behind.
 */
import type { App } from "../app/app";
import { chevron, div, element, fill, link, newWindow, span } from "../kit";

/** The way to the trade-in offer. */
export default function activity(target: HTMLElement, _config: object, { product }: App) {
  product.onChange("entrances", ({ oldForNew }) => {
    const { text, icon, link: url } = oldForNew ?? {};
    if (!text && !icon) return fill(target);
    const image = element("img", { class: "inline-icon", src: icon, alt: "icon", hidden: !icon });
    const entrance = link(url, { class: "value", ...newWindow }, image, text);
    const more = link(url, { "aria-label": "查看活动", ...newWindow }, chevron());
    fill(target, div("row", span("l", "活动"), entrance, more));
  });
}
