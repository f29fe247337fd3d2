/** An element, a collection whose first element is meant, or a selector. */
export type ElementReference = Element | ArrayLike<Element> | string | null | undefined;

export function findElement(reference: ElementReference): Element | undefined {
  if (!reference) return undefined;
  if (typeof reference === "string") return document.querySelector(reference) ?? undefined;
  // Forms and selects have a length too.
  return reference instanceof Element ? reference : reference[0];
}
