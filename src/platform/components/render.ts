import { type ComponentChildren, createPortal, render as preactRender } from "preact";
import { type Driver, documentDriver } from "./document-driver";

interface RenderOptions {
  driver?: Driver;
  /** The container holds markup of the same tree, whose nodes are reused. Counts for the first render only. */
  hydrate?: boolean;
}

/** By container, the element on which preact holds the tree: the container itself only when it was hydrated. */
const roots = new WeakMap<Element, Element>();

/** Renders a tree into a container, or updates the one that is there. `null` unmounts it. */
export function render(
  tree: ComponentChildren,
  container: Element,
  { driver = documentDriver, hydrate = false }: RenderOptions = {},
) {
  const isHydrating = hydrate && !roots.has(container);
  const root = roots.get(container) ?? (hydrate ? container : document.createElement("div"));
  if (tree === null) roots.delete(container);
  else roots.set(container, root);

  driver.beforeRender?.({ hydrate: isHydrating });
  // preact reuses whatever it finds in its root. Through a portal, it leaves the container's other content alone.
  preactRender(root === container ? tree : createPortal(tree, container), root);
  driver.afterRender?.({ container, hydrate: isHydrating });
}
