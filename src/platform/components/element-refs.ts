// A ref is the one public way from a virtual node to its DOM node.
import type { Ref, RefCallback, VNode } from "preact";

type OnElement = (element: Element) => void;

/** A ref that calls `onElement` and then does what the component's own ref would have done. */
export function chainRef(onElement: OnElement, ownRef: Ref<Element> | undefined): RefCallback<Element> {
  return (element) => {
    if (element) onElement(element);
    if (typeof ownRef === "function") return ownRef(element);
    if (!ownRef) return;
    ownRef.current = element;
    return () => {
      if (ownRef.current === element) ownRef.current = null;
    };
  };
}

/**
 * Makes a function that has `onElement` called with a virtual node's element. The same own ref always gives the
 * same chained one: preact would detach and attach a new ref on every render.
 */
export function createRefChainer(onElement: OnElement) {
  const chained = new WeakMap<object, RefCallback<Element>>();
  return (vnode: VNode) => {
    const key = vnode.ref ?? onElement;
    if (!chained.has(key)) chained.set(key, chainRef(onElement, vnode.ref));
    vnode.ref = chained.get(key);
  };
}
