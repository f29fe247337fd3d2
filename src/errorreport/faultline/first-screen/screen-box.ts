import { type DetectorState, isMarked } from "./state";

/** How far an element may stick out of a scroll container without counting as clipped. */
const clipTolerancePx = 4;

interface ScreenBox {
  top: number;
  left: number;
  width: number;
  height: number;
  /** Does it begin below the screen, or right of it? */
  isCutoff: boolean;
  backgroundImage: string;
}

interface NodeInfo {
  rect: DOMRect;
  style: CSSStyleDeclaration;
  scrolls: boolean;
  box?: ScreenBox;
}

/** What was read of elements, so that one pass reads each only once. */
export type NodeCache = Map<Element, NodeInfo>;

/**
 * An element's box on the first screen, wherever the visitor has scrolled meanwhile. False when it is too small
 * or clipped itself, but its descendants may count; 0 when neither counts.
 */
export function createScreenBox(
  element: Element,
  cache: NodeCache,
  state: DetectorState,
): ScreenBox | false | 0 {
  const { geometry, ignored } = state;
  const rect = element.getBoundingClientRect();
  const { width, height } = rect;
  // Most of a long page ends here, without a look at its styles.
  if (!geometry.isSmall(rect) && geometry.isOutsideScreen(rect) && !isMarked(element)) return 0;
  const info = inspect(element, cache, state, rect);
  if (info.box) return info.box;
  if (ignored.has(element)) return 0;
  // An image without a size will get one when it has loaded.
  const isLoading = element instanceof HTMLImageElement && !element.complete && !(width && height);
  if (!isLoading && geometry.isSmall(rect)) return false;
  let { top, left } = rect;
  for (let ancestor = element.parentElement; ancestor; ancestor = ancestor.parentElement) {
    const { rect: bounds, scrolls } = inspect(ancestor, cache, state);
    if (ignored.has(ancestor)) return 0;
    if (!scrolls) continue;
    top += ancestor.scrollTop;
    left += ancestor.scrollLeft;
    if (
      bounds.top - top > clipTolerancePx ||
      top + height - bounds.bottom > clipTolerancePx ||
      bounds.left - left > clipTolerancePx ||
      left + width - bounds.right > clipTolerancePx
    ) {
      return false;
    }
  }
  const edges = { top, right: left + width, bottom: top + height, left };
  if (!isLoading && geometry.isOutsideViewport(edges)) return false;
  const isCutoff = top >= geometry.viewportHeight || left >= geometry.viewportWidth;
  const box = { top, left, width, height, isCutoff, backgroundImage: backgroundImage(info.style) };
  info.box = box;
  return box;
}

function inspect(element: Element, cache: NodeCache, { frames, ignored }: DetectorState, rect?: DOMRect) {
  let info = cache.get(element);
  if (!info) {
    const style = getComputedStyle(element);
    const { position, display, opacity, visibility, overflowX, overflowY } = style;
    const isRoot = element === document.scrollingElement;
    const scrolls =
      (element.scrollHeight > element.clientHeight && (isRoot || overflowY !== "visible")) ||
      (element.scrollWidth > element.clientWidth && (isRoot || overflowX !== "visible"));
    info = { rect: rect || element.getBoundingClientRect(), style, scrolls };
    cache.set(element, info);
    const isHidden = frames.length && (display === "none" || opacity === "0" || visibility === "hidden");
    if (isMarked(element) || (element !== document.body && (isHidden || position === "fixed"))) {
      ignored.add(element);
    }
  }
  return info;
}

/** The URL of an element's background image; "" when it has none, or a data URL. */
export function backgroundImage(style: CSSStyleDeclaration) {
  return /url\((?!"?data:)"?(.*?)"?\)/.exec(style.backgroundImage)?.[1] ?? "";
}
