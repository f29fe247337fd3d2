/** In pixels, from the top left corner of the page. */
export interface Rect {
  top: number;
  left: number;
  width: number;
  height: number;
}

/** Of the screen's shorter side, and of its height. */
const minSideShare = 0.02;
const marginShare = 0.05;

/** An element's box, no larger than a parent that shows less than it holds. */
export function pageRect(element: Element): Rect {
  let { top, left, width, height } = element.getBoundingClientRect();
  const parent = element instanceof HTMLElement && element.offsetParent;
  if (parent instanceof HTMLElement) {
    if (parent.offsetWidth < parent.scrollWidth) width = Math.min(width, parent.offsetWidth);
    if (parent.offsetHeight < parent.scrollHeight) height = Math.min(height, parent.offsetHeight);
  }
  const { documentElement: root, body } = document;
  top += root.scrollTop || window.scrollY || body?.scrollTop || 0;
  left += root.scrollLeft || window.scrollX || body?.scrollLeft || 0;
  return { top, left, width, height };
}

export const screenShare = ({ width, height }: Rect) => (width * height) / (screen.width * screen.height);

export const contains = (outer: Rect, inner: Rect) =>
  inner.left >= outer.left &&
  inner.top >= outer.top &&
  inner.left + inner.width <= outer.left + outer.width &&
  inner.top + inner.height <= outer.top + outer.height;

/** Does it reach into the first screen? After the page's first batch, it also has to be of some size. */
export function isSignificant({ top, left, width, height }: Rect, isFirst: boolean) {
  const minSide = Math.round(minSideShare * Math.min(screen.width, screen.height));
  const margin = Math.round(marginShare * screen.height);
  const { clientWidth, clientHeight } = document.documentElement;
  const roomRight = Math.min(clientWidth, screen.width) - left;
  const roomBelow = Math.min(clientHeight, screen.height) - top;
  const reachAcross = Math.min(left + width, roomRight);
  if (top + height < margin) return false;
  if (isFirst) return reachAcross >= minSide && roomBelow >= margin;
  return Math.min(width, height) >= 2 * minSide && reachAcross >= margin && roomBelow > 2 * margin;
}
