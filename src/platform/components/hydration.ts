// Hydration is a plain render over the server's markup: preact's own `hydrate` would keep attributes and styles
// that the tree doesn't have. A plain render reuses the nodes and corrects them, but leaves two things to tidy up.
import type { VNode } from "preact";
import { chainRef } from "./element-refs";

let isHydrating = false;
/** The DOM nodes that belong to a hydrated tree. */
const claimed = new WeakSet<Node>();

export function setHydrating(value: boolean) {
  isHydrating = value;
}

export function claimWhenHydrating(vnode: VNode) {
  if (!isHydrating || typeof vnode.type === "function") return;
  vnode.ref = chainRef((node) => {
    claimed.add(node);
    // Text nodes have no type.
    if (vnode.type) removeEmptiedAttributes(node, Object.keys(vnode.props));
  }, vnode.ref);
}

/** preact empties a stale `id` or `title` instead of removing it. */
function removeEmptiedAttributes(element: Element, propNames: string[]) {
  for (const { name, value } of Array.from(element.attributes)) {
    if (!value && !propNames.some((prop) => prop.toLowerCase() === name)) element.removeAttribute(name);
  }
}

/** preact removes surplus markup inside the tree's elements, but not beside them. */
export function removeUnclaimedChildren(container: Element) {
  for (const node of Array.from(container.childNodes)) if (!claimed.has(node)) node.remove();
}
