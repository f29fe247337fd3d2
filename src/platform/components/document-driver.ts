import type { VNode } from "preact";
import { type Style, type StyleRecord, toCss } from "./styles";

/** What a page puts between the components and its document. */
export interface Driver {
  /** Turns the style of an element into CSS. */
  toCss?(style: Style): StyleRecord;
  beforeRender?(options: { hydrate: boolean }): void;
  afterRender?(options: { container: Element; hydrate: boolean }): void;
}

let takesOverMarkup = false;

export const isHydrating = () => takesOverMarkup;

export const documentDriver = {
  toCss,
  beforeRender({ hydrate }: { hydrate: boolean }) {
    takesOverMarkup = hydrate;
  },
  afterRender({ container, hydrate }: { container: Element; hydrate: boolean }) {
    takesOverMarkup = false;
    if (hydrate) removeLeftovers(container);
  },
};

// preact keeps the tree on its container, and below each node its children and its document node.
type Drawn = VNode & { __k: (Drawn | null)[] | null; __e: ChildNode };

/** Markup that the tree had no use for. */
function removeLeftovers(container: Element) {
  const used: ChildNode[] = [];
  const visit = (node: Drawn | null) => {
    if (typeof node?.type === "function") node.__k?.forEach(visit);
    else if (node) used.push(node.__e);
  };
  visit((container as unknown as { __k: Drawn }).__k);
  for (const node of Array.from(container.childNodes)) if (!used.includes(node)) node.remove();
}
