import type { Frame } from "./frames";
import { measureScreen } from "./geometry";

/** What the detector knows of its page. */
export const createState = () => ({
  geometry: measureScreen(),
  /** What was painted on the first screen so far. */
  frames: [] as Frame[],
  /** Elements that don't count, with their subtrees. */
  ignored: new Set<Element>(),
});

export type DetectorState = ReturnType<typeof createState>;

/** Pages mark what has no part in their first screen. */
export const ignoreAttribute = "data-faultline-nofsp";
export const isMarked = (element: Element) => element.hasAttribute(ignoreAttribute);
