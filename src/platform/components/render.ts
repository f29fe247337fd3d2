import { type ComponentChildren, render as draw } from "preact";
import { type Driver, documentDriver } from "./document-driver";
import { convertStylesWith } from "./host-elements";

interface RenderOptions {
  driver?: Driver;
  /** The container holds markup of the same tree: its elements are taken over, not made anew. */
  hydrate?: boolean;
}

const roots = new WeakMap<Element, Element>();

/** Shows a tree in a container, or brings the one shown there up to date; nothing as tree takes it away. */
export function render(
  tree: ComponentChildren,
  container: Element,
  { driver = documentDriver, hydrate = false }: RenderOptions = {},
) {
  if (driver.toCss) convertStylesWith(driver.toCss);
  let root = roots.get(container);
  const takesOver = hydrate && !root;
  if (!root) roots.set(container, (root = hydrate ? container : placeIn(container)));
  driver.beforeRender?.({ hydrate: takesOver });
  // Not preact's own hydration: that one keeps attributes and styles which the tree doesn't have.
  draw(tree, root);
  driver.afterRender?.({ container, hydrate: takesOver });
}

/** A parent without children of its own, so that what the container holds already is left alone. */
function placeIn(container: Element) {
  return {
    ownerDocument: container.ownerDocument,
    namespaceURI: container.namespaceURI,
    insertBefore: (node: Node, next: Node | null) => container.insertBefore(node, next),
  } as unknown as Element;
}
