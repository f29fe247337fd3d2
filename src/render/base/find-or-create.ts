import { element } from "../../shared/markup";

export type Attributes = Record<string, unknown>;

/** The first match of the selector inside the parent; without one, a new `div` at the parent's end. */
export function findOrCreate(parent: ParentNode, selector: string | undefined, attributes: Attributes) {
  const found = selector && parent.querySelector<HTMLElement>(selector);
  return found || (parent === document ? document.body : parent).appendChild(element("div", attributes));
}

/** What holds the containers of a page's modules. */
export const pageElement = ({ body } = document) =>
  findOrCreate(body, ".mui-mosaiko-page", { class: "mui-mosaiko-page" });
