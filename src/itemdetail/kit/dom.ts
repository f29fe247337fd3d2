import { type Content, element } from "../../shared/markup";
import { safeUrl } from "../../shared/urls/safe-url";
import { pageApp } from "./page";

type Attributes = Record<string, unknown>;

/** An element with a class; the shape of most markup here. */
export const div = (className: string, ...content: Content[]) =>
  element("div", { class: className }, ...content);
export const span = (className: string, ...content: Content[]) =>
  element("span", { class: className }, ...content);

export const button = (attributes: Attributes, ...content: Content[]) =>
  element("button", { type: "button", ...attributes }, ...content);

/** A link to a URL from data. */
export const link = (url: unknown, attributes: Attributes, ...content: Content[]) =>
  element("a", { href: safeUrl(url), ...attributes }, ...content);

export const newWindow = { target: "_blank", rel: "noopener" };

/** For an element that acts as a button without being one. */
export const actsAsButton = {
  role: "button",
  tabindex: 0,
  onkeydown(event: KeyboardEvent) {
    if ((event.key !== "Enter" && event.key !== " ") || !(event.target instanceof HTMLElement)) return;
    event.preventDefault();
    if (!event.repeat) event.target.click();
  },
};

const transparentPixel = "data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7";

/** An image for the page's lazy loader. */
export const lazyImage = (url: string | undefined, alt = "", attributes: Attributes = {}) =>
  element("img", { src: transparentPixel, "data-ks-lazyload": url, alt, ...attributes });

export const findAll = (root: ParentNode, selector: string) =>
  Array.from(root.querySelectorAll<HTMLElement>(selector));

export function hide(root: ParentNode, selector: string) {
  for (const found of findAll(root, selector)) found.hidden = true;
}

/** Listens for taps on the descendants that match, also on those that are drawn later. */
export function onTap(root: Element, selector: string, handler: (event: Event, target: HTMLElement) => void) {
  root.addEventListener("click", (event) => {
    // The path, since an earlier handler may have redrawn what was tapped.
    const path = event.composedPath();
    const target = path
      .slice(0, path.indexOf(root))
      .find((node) => node instanceof Element && node.matches(selector));
    if (target instanceof HTMLElement) handler(event, target);
  });
}

export function stopEvent(event: Event) {
  event.stopPropagation();
  event.preventDefault();
}

/** "¥29.9", with the currency sign set apart. */
export const priceTag = (amount: unknown, currency = "¥") =>
  span("price", element("small", {}, currency), String(amount));

/** Cents as yuan: "29.9", "30". */
export const toYuan = (cents: unknown) => String(Math.round(Number(cents)) / 100);

/** In the place of what could not be loaded. Without `retry`, only the whole page can be loaded again. */
export function retryNotice(text: string, retry?: () => void) {
  const onclick = retry ?? (() => location.reload());
  const notice = element("p", { class: "notice", role: "alert" }, text, button({ onclick }, "重试"));
  // Whoever still waits for it needs no tap once the connection is back.
  if (retry) onceOnline(() => notice.getClientRects().length && retry());
  return notice;
}

/** For what has failed. */
export const onceOnline = (callback: () => void) => pageApp().whenLineIsBack(callback);
