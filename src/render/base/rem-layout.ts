// Makes 1 rem a hundred units of a layout 375 wide, and gives a page without a viewport tag one that suits its screen.
import { whenBack } from "../../shared/departure";
import { element } from "../../shared/markup";
import { metaContent } from "../../shared/meta-tags";

const layoutWidth = 375;
const unitsPerRem = 100;
const settleMs = 300;

const root = document.documentElement;
/**
 * NaN when the key is missing, which the callers' truth tests treat like 0: they go on to the next
 * choice.
 */
const numberOf = (key: string, content = "") => Number(new RegExp(`${key}=([\\d.]+)`).exec(content)?.[1]);

/** Device pixels per layout pixel, and the viewport's scale. */
function chooseDensity(viewport: string | undefined) {
  if (viewport !== undefined) {
    console.warn("将根据已有的meta标签来设置缩放比例");
    const scale = numberOf("initial-scale", viewport);
    // A scale of 0.5 gives a `dpr` of 2. A tag without a usable scale falls through to the
    // device's density below, but is itself left as it is.
    if (scale) return { dpr: Math.floor(1 / scale), scale };
  } else {
    const flexible = metaContent("flexible");
    const dpr = numberOf("maximum-dpr", flexible) || numberOf("initial-dpr", flexible);
    // Rounded to two decimals: a `dpr` of 3 gives a scale of 0.33.
    if (dpr) return { dpr, scale: Number((1 / dpr).toFixed(2)) };
  }
  const dpr = /iphone/i.test(navigator.appVersion)
    ? Math.max(1, Math.min(3, Math.floor(devicePixelRatio)))
    : 1;
  return { dpr, scale: 1 / dpr };
}

function setRootFontSize() {
  const width = root.clientWidth || root.getBoundingClientRect().width;
  // A width of 375 gives 100px, and 414 gives 110.4px.
  root.style.fontSize = `${(width / layoutWidth) * unitsPerRem}px`;
}

let timer: number | undefined;
/**
 * Each call restarts the wait, so a burst of resize events leads to one measurement, 300 ms after
 * the last.
 */
function setRootFontSizeLater() {
  clearTimeout(timer);
  timer = window.setTimeout(setRootFontSize, settleMs);
}

const viewport = metaContent("viewport");
const { dpr, scale } = chooseDensity(viewport);
root.setAttribute("data-dpr", String(dpr));
if (viewport === undefined) {
  const content = `initial-scale=${scale}, maximum-scale=${scale}, minimum-scale=${scale}, user-scalable=no`;
  (root.firstElementChild ?? root).append(element("meta", { name: "viewport", content }));
}

const resizeEvent = "onorientationchange" in window ? "orientationchange" : "resize";
window.addEventListener(resizeEvent, setRootFontSizeLater);
whenBack(setRootFontSizeLater);
// Measured only after the viewport tag is in place, since its scale can change the width that the
// root reports.
setRootFontSize();
