import { quietly } from "../core/debug";
import { uiContourMap } from "./contour-map";

/** Browsers cache this count; `querySelectorAll` takes twenty times as long. */
export const countElements = () => document.getElementsByTagName("*").length;

/** What the page looks like now, in a few numbers; "" when that can't be read. */
export function getPageOverview(nodeLen?: number) {
  const describe = () =>
    JSON.stringify({
      nodeLen: nodeLen || countElements(),
      imgLen: document.images.length,
      iframeLen: document.querySelectorAll("iframe").length,
      height: document.documentElement.scrollHeight,
      script: document.querySelectorAll('script[src*=".js"]').length,
      cmap: uiContourMap(),
    });
  return quietly(describe) || "";
}
