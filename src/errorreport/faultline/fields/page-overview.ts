import { quietly } from "../core/debug";
import { uiContourMap } from "./contour-map";

/** Browsers cache this count; `querySelectorAll` takes twenty times as long. */
export const countElements = () => document.getElementsByTagName("*").length;

export const pageCounts = (nodeLen?: number | null) => ({
  nodeLen: nodeLen || countElements(),
  imgLen: document.images.length,
  iframeLen: document.querySelectorAll("iframe").length,
  height: document.documentElement.scrollHeight,
  script: document.querySelectorAll('script[src*=".js"]').length,
});

/** What the page looks like now, in a few numbers and a map; "" when that can't be read. */
export const getPageOverview = (nodeLen?: number) =>
  quietly(() => JSON.stringify({ ...pageCounts(nodeLen), cmap: uiContourMap() })) || "";
