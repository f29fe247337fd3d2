/** Does the progressive container Tavrix show the page? */
export function isTAVRIX() {
  const environment = (window as any).__tavrix_environment__;
  return typeof environment === "object" && environment !== null;
}

/**
 * How far from the lower edge something floats, as a CSS length; `px` counts on a page 750 wide. Outside the
 * container Tavrix it stays clear of the page's own bar and of the screen's rounded edge.
 */
export function bottomDistance(px = 0) {
  if (isTAVRIX()) return viewportWidths(px);
  const distance = viewportWidths(px + 100);
  const inset = ["env", "constant"]
    .map((read) => `${read}(safe-area-inset-bottom)`)
    .find((value) => window.CSS?.supports?.("width", value));
  return inset ? `calc(${distance} + ${inset})` : distance;
}

const viewportWidths = (px: number) => `${(px / 750) * 100}vw`;
