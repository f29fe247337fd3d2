/** An element that covers this share of its parent is, to the eye, the same thing. */
const fillingShare = 0.9;
const maxLargerContainers = 2;

/** The ancestor at which the search for a control ends: the second one that is visibly larger than its content. */
export function containerBoundary(start: Element) {
  let element = start;
  for (let count = 0; count < maxLargerContainers && element !== document.body && element.parentElement; ) {
    const parent = element.parentElement;
    const style = getComputedStyle(element);
    const parentArea = availableArea(parent, style);
    if (parentArea === 0) {
      if (style.position === "absolute" || style.position === "fixed") return parent;
    } else if (!hasAutoSize(style) && outerArea(style) / parentArea < fillingShare) count++;
    element = parent;
  }
  return element;
}

/** A parent without a size of its own wraps its child, if it is inline, and otherwise fills its own parent. */
function availableArea(parent: Element, childStyle: CSSStyleDeclaration) {
  const style = getComputedStyle(parent);
  if (!hasAutoSize(style)) return innerArea(style);
  const isInline = style.display === "inline" || style.display === "inline-block";
  return isInline
    ? outerArea(childStyle)
    : innerArea(getComputedStyle(parent.parentElement ?? document.body));
}

const hasAutoSize = ({ width, height }: CSSStyleDeclaration) => width === "auto" || height === "auto";

/** NaN for "auto". */
const sumPx = (...lengths: string[]) => lengths.reduce((sum, length) => sum + Number.parseFloat(length), 0);

const outerArea = (style: CSSStyleDeclaration) =>
  sumPx(style.width, style.marginLeft, style.marginRight) *
  sumPx(style.height, style.marginTop, style.marginBottom);

const innerArea = (style: CSSStyleDeclaration) =>
  (sumPx(style.width) -
    sumPx(style.paddingLeft, style.paddingRight, style.borderLeftWidth, style.borderRightWidth)) *
  (sumPx(style.height) -
    sumPx(style.paddingTop, style.paddingBottom, style.borderTopWidth, style.borderBottomWidth));
