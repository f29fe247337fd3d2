// Sizes in pixels, as they were when the script ran. A page can be wider and higher than the device's screen.

let screenWidth = 0;
let screenHeight = 0;
export let viewportWidth = 0;
export let viewportHeight = 0;
/** An element that reaches no further into the screen isn't on it. */
let margin = 0;
/** Anything narrower or lower says nothing about the page. */
export let minSize = 0;

const marginShare = 0.05;
const minSizeShare = 0.02;
const smallestMinSize = 12;

export function measureScreen() {
  // Some pages overwrite `screen`.
  screenWidth = window.screen?.width || 0;
  screenHeight = window.screen?.height || 0;
  const { clientWidth, clientHeight } = document.documentElement;
  viewportWidth = Math.min(clientWidth, screenWidth);
  viewportHeight = Math.min(clientHeight, screenHeight);
  margin = Math.round(marginShare * screenHeight);
  minSize = Math.round(Math.max(minSizeShare * Math.min(screenWidth, screenHeight), smallestMinSize));
}

type Edges = Pick<DOMRect, "top" | "right" | "bottom" | "left">;

export const isSmall = ({ top, right, bottom, left }: Edges) =>
  bottom - top < minSize || right - left < minSize;

const isOutside = ({ top, right, bottom, left }: Edges, width: number, height: number) =>
  bottom < margin || top > height - margin || right < margin || left > width - margin;

export const isOutsideViewport = (edges: Edges) => isOutside(edges, viewportWidth, viewportHeight);
export const isOutsideScreen = (edges: Edges) => isOutside(edges, screenWidth, screenHeight);

/** Do two boxes have about the same position and size? */
export const isSameBox = (a: Edges, b: Edges) =>
  Math.hypot(a.left - b.left, a.top - b.top) < 2 * minSize &&
  Math.hypot(a.right - b.right, a.bottom - b.bottom) < 2 * minSize;
