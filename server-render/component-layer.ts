// The server's copy of the component layer. The renderer is in the same bundle, so that both have one preact.
import { options, type VNode } from "preact";
import type { StyleRecord } from "../src/platform/components";

export { renderToString } from "preact-render-to-string";
export * from "../src/platform/components";

/** Escapes, strings and URLs, in which any sign stands for itself. A string ends with its line, also at a form feed. */
const literals =
  /\\[^\n\r\f]|"(?:[^"\\\n\r\f]|\\.)*"|'(?:[^'\\\n\r\f]|\\.)*'|url\(\s*(?:[^"'()\s\\]|\\.)*\s*\)/gi;

/** In markup, such a value would bring further declarations with it. A browser refuses it. */
const endsDeclaration = (value: unknown) =>
  typeof value === "string" && /[;{}"'\\]|\/\*/.test(value.replace(literals, ""));

const { vnode: extendElement } = options;

Object.assign(options, {
  errorBoundaries: true,
  vnode(vnode: VNode<{ style?: StyleRecord | string }>) {
    extendElement?.(vnode);
    const { style } = vnode.props;
    if (typeof vnode.type !== "string" || !style || typeof style !== "object") return;
    for (const name of Object.keys(style)) if (endsDeclaration(style[name])) delete style[name];
  },
});
