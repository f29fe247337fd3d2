import { wordsOf } from "../../../platform/tessel/words";

type MaybeElement = Element | null | undefined;
type MaybeTarget = EventTarget | null | undefined;

const $ = (id: string) => document.getElementById(id);

const getEvent = (event?: Event) => event || window.event;

/** Reads a computed style, or sets an inline one. */
function css(element: HTMLElement, property: string, value?: string) {
  const name = property.replace(/[A-Z]/g, "-$&").toLowerCase();
  if (value === undefined) return getComputedStyle(element).getPropertyValue(name);
  element.style.setProperty(name, value);
  return undefined;
}

/** The offset size without the paddings, or with the borders or margins added. */
function getWH(element: HTMLElement, dimension: "width" | "height", extra?: "border" | "margin") {
  const isWidth = dimension === "width";
  let size = isWidth ? element.offsetWidth : element.offsetHeight;
  for (const side of isWidth ? ["left", "right"] : ["top", "bottom"]) {
    const property = extra === "border" ? `border-${side}-width` : `${extra ?? "padding"}-${side}`;
    size += (extra ? 1 : -1) * (Number.parseFloat(css(element, property) ?? "") || 0);
  }
  return `${size}px`;
}

export const domHelpers = {
  $,
  /** The elements of a class. `context` is an element or its id. */
  selector(className: string, context?: string | MaybeElement) {
    const root = (typeof context === "string" ? $(context) : context) ?? document;
    return [...root.querySelectorAll<HTMLElement>(`.${CSS.escape(className)}`)];
  },
  /** An element doesn't contain itself. */
  contains: (ancestor: MaybeElement, node: MaybeTarget) =>
    node instanceof Node && node !== ancestor && !!ancestor?.contains(node),
  hasClass: (element: MaybeElement, name: string) => !!element?.classList.contains(name),
  addClass: (element: MaybeElement, names: string) => element?.classList.add(...wordsOf(names)),
  removeClass: (element: MaybeElement, names: string) => element?.classList.remove(...wordsOf(names)),
  addEvent: (target: MaybeTarget, type: string, listener: EventListener, capture?: unknown) =>
    target?.addEventListener(type, listener, !!capture),
  removeEvent: (target: MaybeTarget, type: string, listener: EventListener, capture?: unknown) =>
    target?.removeEventListener(type, listener, !!capture),
  getEvent,
  getTarget: (event?: Event) => getEvent(event)?.target,
  preventDefault: (event?: Event) => getEvent(event)?.preventDefault(),
  stopPropagation: (event?: Event) => getEvent(event)?.stopPropagation(),
  css,
  getWH,
  scrollTop: () => window.pageYOffset,
};
