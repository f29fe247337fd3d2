// The server's copy of the component layer. The renderer is in the same bundle, so that both have one preact.
import { options, type VNode } from "preact";
import type { StyleRecord } from "../src/platform/components";

export { renderToString } from "preact-render-to-string";
export * from "../src/platform/components";

/** Strings, URLs and escapes, in which any sign stands for itself, among signs that can't end a declaration. */
const declarationValue = new RegExp(
  `^(?:${[
    /"(?:[^"\\\n\r\f]|\\[\s\S])*"/,
    /'(?:[^'\\\n\r\f]|\\[\s\S])*'/,
    // A quote within a URL that began without one spoils the URL, and begins no string. "xurl(" begins a function.
    /(?<![-\w]|[^\0-\x7f])url\(\s*(?:(?=["'])|(?:(?:[^"'()\s\\]|\\[^\n\r\f])+\s*)?\))/,
    // None in the name of a function, which might be "url".
    /\\[^\n\r\f](?![\s\S]*\()/,
    /(?!url\(|\/\*)[^;{}"'\\]/,
  ]
    .map(({ source }) => source)
    .join("|")})*$`,
  "i",
);

/** In markup, any other value could bring further declarations with it. A browser refuses those. */
const endsDeclaration = (value: unknown) => typeof value === "string" && !declarationValue.test(value);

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
