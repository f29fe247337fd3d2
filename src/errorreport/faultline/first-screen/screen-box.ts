import { frames, ignored, isMarked } from "./seen";

// Sizes in pixels. A page can be wider and higher than the device that shows it.
const { width: screenWidth = 0, height: screenHeight = 0 } = window.screen || {};
const { clientWidth, clientHeight } = document.documentElement;
const viewWidth = Math.min(clientWidth, screenWidth);
const viewHeight = Math.min(clientHeight, screenHeight);
export const screenArea = viewWidth * viewHeight;
/** An element that reaches no further into the screen isn't on it. */
const margin = Math.round(0.05 * screenHeight);
const overlap = 4;

type Edges = Pick<DOMRect, "top" | "right" | "bottom" | "left">;

/** Too little, in one direction, to say anything about the page. */
export const leastSize = Math.round(Math.max(0.02 * Math.min(screenWidth, screenHeight), 12));
export const isSmall = ({ top, right, bottom, left }: Edges) =>
  bottom - top < leastSize || right - left < leastSize;

export const isOffScreen = ({ top, right, bottom, left }: Edges, width = viewWidth, height = viewHeight) =>
  bottom < margin || top > height - margin || right < margin || left > width - margin;

/** Do two boxes lie on the same place? */
export const isSameBox = (one: Edges, other: Edges) =>
  Math.hypot(one.left - other.left, one.top - other.top) < 2 * leastSize &&
  Math.hypot(one.right - other.right, one.bottom - other.bottom) < 2 * leastSize;

export interface ScreenBox {
  top: number;
  left: number;
  width: number;
  height: number;
  /** Does it begin below the screen, or right of it? */
  isCutoff: boolean;
  backgroundImage: string;
}

interface NodeInformation {
  rect: DOMRect;
  style: CSSStyleDeclaration;
  scrolls: boolean;
  box?: ScreenBox;
}

/** What was read of elements, so that one pass reads each only once. */
export type Pass = Map<Element, NodeInformation>;

/**
 * The part that an element plays on the first screen, wherever the visitor has scrolled meanwhile. False when it
 * is too small or clipped itself, but what is in it may count; 0 when neither counts.
 */
export function createScreenBox(element: Element, pass: Pass): ScreenBox | false | 0 {
  const rect = element.getBoundingClientRect();
  const { width, height } = rect;
  // Most of a long page ends here, without a look at its styles.
  if (!isSmall(rect) && isOffScreen(rect, screenWidth, screenHeight) && !isMarked(element)) return 0;
  const information = inspect(element, pass, rect);
  if (information.box) return information.box;
  if (ignored.has(element)) return 0;
  // A picture without a size will get one when it has loaded.
  const isAwaited = element instanceof HTMLImageElement && !element.complete && !(width && height);
  if (!isAwaited && isSmall(rect)) return false;
  let { top, left } = rect;
  for (let outer = element.parentElement; outer; outer = outer.parentElement) {
    const { rect: limits, scrolls } = inspect(outer, pass);
    if (ignored.has(outer)) return 0;
    if (!scrolls) continue;
    top += outer.scrollTop;
    left += outer.scrollLeft;
    if (
      limits.top - top > overlap ||
      top + height - limits.bottom > overlap ||
      limits.left - left > overlap ||
      left + width - limits.right > overlap
    ) {
      return false;
    }
  }
  if (!isAwaited && isOffScreen({ top, right: left + width, bottom: top + height, left })) return false;
  const isCutoff = top >= viewHeight || left >= viewWidth;
  const box = { top, left, width, height, isCutoff, backgroundImage: backgroundImage(information.style) };
  information.box = box;
  return box;
}

function inspect(element: Element, pass: Pass, rect?: DOMRect) {
  let information = pass.get(element);
  if (!information) {
    const style = getComputedStyle(element);
    const { position, display, opacity, visibility, overflowX, overflowY } = style;
    const isRoot = element === document.scrollingElement;
    const scrolls =
      (element.scrollHeight > element.clientHeight && (isRoot || overflowY !== "visible")) ||
      (element.scrollWidth > element.clientWidth && (isRoot || overflowX !== "visible"));
    information = { rect: rect || element.getBoundingClientRect(), style, scrolls };
    pass.set(element, information);
    const isHidden = frames.length && (display === "none" || opacity === "0" || visibility === "hidden");
    if (isMarked(element) || (element !== document.body && (isHidden || position === "fixed"))) {
      ignored.add(element);
    }
  }
  return information;
}

/** The address of an element's background picture; "" when it has none or carries it in its style. */
export function backgroundImage(style: CSSStyleDeclaration) {
  const found = /url\((?!"?data:)"?(.*?)"?\)/.exec(style.backgroundImage);
  return found ? found[1]! : "";
}
