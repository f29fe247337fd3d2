/*
 * Makes the parts that the widgets share: modal panels and floating bars. Both go onto the page
 * through attach, which brings the style sheet along with the first of them.
 */
import { element } from "../../src/shared/markup";
import { mallSearchHost } from "../../src/shared/settings/mall";
import css from "./widgets.css?inline";

/**
 * Has no protocol, so a link takes the page's own.
 */
export const searchUrl = `//${mallSearchHost}/search_product.htm`;

function attach<Widget extends HTMLElement>(widget: Widget) {
  // The id marks the sheet as present, so ten widgets still add it once.
  if (!document.getElementById("widget-styles"))
    document.head.append(element("style", { id: "widget-styles" }, css));
  return document.body.appendChild(widget);
}

/**
 * The dialog is attached closed and returned, and its owner opens it with showModal.
 */
export function panel(title: string, content: HTMLElement) {
  // Reads dialog only on a click, when the constant below has its value.
  const close = element("button", { onclick: () => dialog.close() }, "关闭");
  const header = element("header", {}, element("h2", {}, title), close);
  const dialog: HTMLDialogElement = attach(
    element("dialog", { class: "widget-panel", "aria-label": title }, header, content),
  );
  return dialog;
}

export const linkPanel = (title: string, links: [text: string, href: string][]) =>
  panel(title, element("div", {}, ...links.map(([text, href]) => element("a", { href }, text))));

/** `style` says where it stands. */
export const floating = (label: string, style: string, ...content: HTMLElement[]) =>
  attach(element("aside", { class: "widget-float", style, "aria-label": label }, ...content));

/**
 * Scrolls the window itself, so it has no effect on a part of the page that scrolls on its own.
 */
export const topButton = () => element("button", { onclick: () => scrollTo(0, 0) }, "回顶部");
