import type { Style } from "../../platform/components";
import { nodeOperations, tagName } from "./node-operations";
import { normaliseStyle } from "./normalise-style";

/** For pages that the native engine draws: it understands design units itself. */
export const nativeDriver = {
  ...nodeOperations,
  createElement(type: string, { style, class: more, ...attr }: Record<string, any> = {}) {
    if (more) attr.className = attr.className ? `${attr.className} ${more}` : more;
    return document.createElement(tagName(type), { style: normaliseStyle(style), attr } as object);
  },
  setStyle: (node: any, style: Style) => node.setStyle(normaliseStyle(style)),
};
