export { findElement as get } from "../find-element";

/**
 * An empty attribute stays an empty string; only a missing one gives undefined.
 */
export const attr = (element: Element | undefined, name: string) => element?.getAttribute(name) ?? undefined;

/** No element contains itself. */
export const contains = (outer: Element | undefined, inner: Element | undefined) =>
  !!outer && !!inner && outer !== inner && outer.contains(inner);

/**
 * The root element has no parent element, hence undefined.
 */
export const parent = (element: Element | undefined) => element?.parentElement ?? undefined;
