/*
 * Wraps elements in an array-like object with chained methods, leaving queries, attributes and
 * visibility to `DOM` and listeners to `domEvents`. Each wrapper is a snapshot: elements added to
 * the page later are not in it. `all` and `one` create wrappers, and the methods that search go
 * through them again.
 */
import { flatMap } from "../../shared/values/arrays";
import { DOM, type Target } from "./dom";
import { domEvents, type Handler } from "./events";

/** Elements with chained operations. Reading looks at the first; writing changes all. */
class Nodes implements ArrayLike<HTMLElement> {
  [index: number]: HTMLElement;
  length: number;

  constructor(target: Target) {
    const elements = DOM.query(target);
    // Copies the elements to the indexes from 0; an array's own `length` is not enumerable and has
    // to be set separately.
    Object.assign(this, elements);
    this.length = elements.length;
  }

  all(selector: string) {
    // When one element of the list lies inside another, both find the same descendants; the Set
    // keeps each once.
    return all([...new Set(flatMap(DOM.query(this), (element) => DOM.query(selector, element)))]);
  }
  one(selector: string) {
    return one(this.all(selector));
  }
  /** The nearest ancestor that matches. */
  parent(selector = "*") {
    // The search starts at the parent, so the element itself never matches.
    return one(this[0]?.parentElement?.closest(selector));
  }
  each(visit: (node: Nodes, index: number) => void) {
    for (const [index, element] of DOM.query(this).entries()) visit(all(element), index);
    return this;
  }

  attr(name: string): string | undefined;
  attr(name: string, value: string | number): this;
  attr(name: string, value?: string | number) {
    const current = DOM.attr(this, name, value);
    return value === undefined ? current : this;
  }
  html(): string | undefined;
  html(markup: string): this;
  html(markup?: string) {
    if (markup === undefined) return this[0]?.innerHTML;
    for (const element of DOM.query(this)) element.innerHTML = markup;
    return this;
  }
  show() {
    DOM.show(this);
    return this;
  }
  hide() {
    DOM.hide(this);
    return this;
  }

  on(types: string, handler: Handler) {
    domEvents.on(this, types, handler);
    return this;
  }
  /** Handles the events of descendants that match, also of later ones; `currentTarget` is the one that matched. */
  delegate(types: string, selector: string, handler: Handler) {
    // Entering and leaving don't bubble.
    const bubbling = types.replace("mouseenter", "mouseover").replace("mouseleave", "mouseout");
    return this.on(bubbling, (event: MouseEvent) => {
      const { target, currentTarget: root, relatedTarget, type } = event;
      // The event may start deep inside a match, on an icon within a link for instance, so the
      // search goes upwards from there.
      const match = target instanceof Element && target.closest(selector);
      // `closest` also climbs past the root, and a match out there is not its descendant.
      if (!match || !(root instanceof Node) || !root.contains(match)) return;
      // A type that was not asked for by name stands in for entering or leaving. Moving from one
      // child of the match to another crosses no border of it and is dropped.
      if (!types.includes(type) && relatedTarget instanceof Node && match.contains(relatedTarget)) return;
      // The event goes on to other handlers, which must see it unchanged.
      Object.defineProperty(event, "currentTarget", { value: match, configurable: true });
      try {
        handler.call(match, event);
      } finally {
        // Removing the own property uncovers the browser's `currentTarget` again, even if the
        // handler throws.
        Reflect.deleteProperty(event, "currentTarget");
      }
    });
  }
}

/**
 * The document is no element, so its root element takes its place.
 */
export const all = (target: Target | Document): Nodes =>
  new Nodes(target instanceof Document ? target.documentElement : target);

/**
 * Null instead of an empty wrapper lets callers test for a match or chain with "?.".
 */
export function one(target: Target | Document): Nodes | null {
  const first = all(target)[0];
  return first ? new Nodes(first) : null;
}

export const nodeModule = { one, all };
