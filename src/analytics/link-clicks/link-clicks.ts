// Records every click on or inside a link as an event of the site-analytics facade.
import { asString } from "../../shared/values/objects";

declare global {
  interface Window {
    /** Set by the first copy of this script on a page. */
    g_link_clicks_tracked?: true;
  }
}

const attribute = (element: Element, name: string) => element.getAttribute(name) ?? "";

const textOf = (element: Element) =>
  attribute(element, "data-title") ||
  attribute(element, "title") ||
  // biome-ignore lint/performance/useDomNodeTextContent: the text that the visitor saw
  (element instanceof HTMLElement ? element.innerText : "");

function trackClick({ target }: MouseEvent) {
  if (!(target instanceof Element)) return;
  const link = target.closest("a");
  if (!link || typeof window.vantri?.track !== "function") return;
  window.vantri.track("stlq_auto_link_track", {
    // Inside an SVG image, `href` is an object.
    aLink: attribute(link, "data-link") || asString(link.href) || attribute(link, "href"),
    aText: textOf(link),
    aClass: attribute(link, "class"),
    targetText: textOf(target),
    targetTagName: target.tagName,
    targetClass: attribute(target, "class"),
    targetSrc: attribute(target, "src"),
    pageTitle: document.title,
    pageLink: location.href,
  });
}

if (!window.g_link_clicks_tracked) {
  window.g_link_clicks_tracked = true;
  document.addEventListener("click", trackClick);
}
