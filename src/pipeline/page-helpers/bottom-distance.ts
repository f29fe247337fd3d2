import { isObject } from "../../shared/values/objects";

const designWidth = 750;
/** In design units. */
const bottomBarHeight = 100;

/** Does the progressive container Tavrix show the page? */
export const isTAVRIX = () => isObject(window.__tavrix_environment__);

/**
 * The CSS `bottom` of something that floats, from a distance in design units. Outside the container Tavrix it
 * stays clear of the page's own bar and of the safe area.
 */
export function bottomDistance(designUnits = 0) {
  if (isTAVRIX()) return toVw(designUnits);
  const distance = toVw(designUnits + bottomBarHeight);
  // iOS 11.0 and 11.1 spell env() as constant().
  const inset = ["env", "constant"]
    .map((name) => `${name}(safe-area-inset-bottom)`)
    .find((value) => window.CSS?.supports?.("width", value));
  return inset ? `calc(${distance} + ${inset})` : distance;
}

const toVw = (designUnits: number) => `${(designUnits / designWidth) * 100}vw`;
