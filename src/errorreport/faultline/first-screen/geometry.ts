const marginShare = 0.05;
const minSizeShare = 0.02;
const smallestMinSize = 12;

type Edges = Pick<DOMRect, "top" | "right" | "bottom" | "left">;

export type ScreenGeometry = ReturnType<typeof measureScreen>;

/** What is large enough, and on the screen as it is now. Sizes are in pixels. */
export function measureScreen() {
  // Some pages overwrite `screen`.
  const { width = 0, height = 0 } = window.screen ?? {};
  // A page can be wider and higher than the device's screen.
  const { clientWidth, clientHeight } = document.documentElement;
  const viewportWidth = Math.min(clientWidth, width);
  const viewportHeight = Math.min(clientHeight, height);
  /** An element that reaches no further into the screen isn't on it. */
  const margin = Math.round(marginShare * height);
  /** Anything narrower or lower says nothing about the page. */
  const minSize = Math.round(Math.max(minSizeShare * Math.min(width, height), smallestMinSize));

  const isOutside = ({ top, right, bottom, left }: Edges, endX: number, endY: number) =>
    bottom < margin || top > endY - margin || right < margin || left > endX - margin;

  return {
    minSize,
    viewportWidth,
    viewportHeight,
    isSmall: ({ top, right, bottom, left }: Edges) => bottom - top < minSize || right - left < minSize,
    isOutsideViewport: (edges: Edges) => isOutside(edges, viewportWidth, viewportHeight),
    isOutsideScreen: (edges: Edges) => isOutside(edges, width, height),
    /** Do two boxes have about the same position and size? */
    isSameBox: (a: Edges, b: Edges) =>
      Math.hypot(a.left - b.left, a.top - b.top) < 2 * minSize &&
      Math.hypot(a.right - b.right, a.bottom - b.bottom) < 2 * minSize,
  };
}
