import type { Style, StyleRecord } from "../../platform/components";
import type { UnknownRecord } from "../../shared/values/objects";
import { nodeOperations, tagName } from "./node-operations";
import { normaliseStyle } from "./normalise-style";

interface NativeNode {
  setStyle(style: StyleRecord): void;
}

/** The native engine's `document`, which takes style and attributes when it creates a node. */
declare const document: {
  createElement(tagName: string, props: { style: StyleRecord; attr: UnknownRecord }): NativeNode;
};

/** For pages that the native engine renders: it understands design units itself. */
export const nativeDriver = {
  ...nodeOperations,
  // The engine has no markup to hydrate.
  beforeRender() {},
  afterRender() {},
  createElement(type: string, { style, class: extraClass, ...attr }: { style?: Style } & UnknownRecord = {}) {
    if (extraClass) attr.className = attr.className ? `${attr.className} ${extraClass}` : extraClass;
    return document.createElement(tagName(type), { style: normaliseStyle(style), attr });
  },
  setStyle: (node: NativeNode, style: Style) => node.setStyle(normaliseStyle(style)),
};
