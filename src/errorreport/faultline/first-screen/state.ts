import type { Frame } from "./frames";

/** What the page painted on its first screen so far. */
export const frames: Frame[] = [];

/** Elements that don't count, with their subtrees. */
export const ignored = new Set<Element>();

/** Pages mark what has no part in their first screen. */
export const ignoreAttribute = "data-faultline-nofsp";
export const isMarked = (element: Element) => element.hasAttribute(ignoreAttribute);
