/** For `focusout`: neither the focus nor the mouse is in the element any more. `next` is the event's `relatedTarget`. */
export function focusHasLeft(element: Element, next: EventTarget | null) {
  // When the window loses the focus, the active element stays what it was.
  const focused = next instanceof Node ? next : document.activeElement;
  return !element.contains(focused) && !element.matches(":hover");
}
