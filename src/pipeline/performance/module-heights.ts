import { attempt } from "../../shared/guarded";
import { isTrue } from "../../shared/values/flags";
import { randomInt } from "../../shared/values/random-ids";
import { reportSampling } from "./send-record";

declare global {
  interface Window {
    /** Set by pages with a rem layout: 0.5 on a screen 375 px wide. */
    __global_rem_unit__?: number;
  }
}

/** Time for the first screen's images to take their size, and then for the rows below it to follow. */
const firstRoundDelayMs = 300;
const secondRoundDelayMs = 1500;
/** The second round stops at this many times the document's height. */
const heightsToCover = 1.8;
const defaultDocumentHeightPx = 667;
const defaultRemUnit = 0.5;
const minReportedHeight = 5;

/** On pages that ask for it, reports how high the modules of the first screens really are. */
export function reportModuleHeights() {
  const isEnabled = isTrue(window.$mosaiko?.customConfig?.uploadModuleHeight);
  if (!isEnabled || !window.Faultline2?.push || randomInt(0, 99) > reportSampling()) return;
  const os = /iphone|ipad|ipod/i.test(navigator.userAgent) ? "iOS" : "android";
  const maxTotal =
    heightsToCover * (document.documentElement.getBoundingClientRect().height || defaultDocumentHeightPx);
  const measured = new Set<Element>();
  let total = 0;

  function measure(container: Element) {
    measured.add(container);
    const height = heightOf(container);
    if (height < minReportedHeight || !container.id || container.id.indexOf("floorTitle") > 0) return;
    total += height;
    const msg = `uuid=[${container.id}]&height=[${height}]&os=[${os}]`;
    attempt(() => window.Faultline2?.push({ msg, type: "__jumbrel_modheight__", c1: "arkact", sampling: 1 }));
  }

  const firstScreen = findContainers();
  setTimeout(() => {
    firstScreen.forEach(measure);
    setTimeout(() => {
      for (const container of findContainers()) {
        if (total >= maxTotal) break;
        if (!measured.has(container)) measure(container);
      }
    }, secondRoundDelayMs);
  }, firstRoundDelayMs);
}

const findContainers = () => Array.from(document.querySelectorAll("#recyclerview div.mui-mosaiko-module"));

/** In the pixels of a screen 375 wide where the page gives its rem unit; to the nearest ten. */
function heightOf(container: Element) {
  const pixels = Math.floor(container.clientHeight || container.getBoundingClientRect().height);
  return Math.round(pixels / (2 * (window.__global_rem_unit__ || defaultRemUnit)) / 10) * 10;
}
