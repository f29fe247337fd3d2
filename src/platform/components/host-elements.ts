import { options, type VNode } from "preact";
import { watchAppearance, watchApproach } from "./appear-events";
import { documentDriver, isHydrating } from "./document-driver";

// preact's hooks for extensions, under the names that its published build gives them.
interface Hooks {
  /** Before a node is compared with what the page shows. */
  __b?(node: VNode<any>): void;
  diffed?(node: VNode<any> & { __e: Element }): void;
}

const hooks = options as Hooks;
const { diffed: after } = hooks;

let { toCss } = documentDriver;

/** Chooses what turns styles into CSS, for the whole page. */
export function convertStylesWith(converter: typeof toCss) {
  toCss = converter;
}

hooks.__b = (node) => {
  if (typeof node.type !== "string") return;
  const { props } = node;
  if (props.style && typeof props.style === "object") props.style = toCss(props.style);
  if (props.class) {
    props.className = props.className ? `${props.className} ${props.class}` : props.class;
    delete props.class;
  }
  const tracking = props["data-track-params"];
  if (tracking && typeof tracking === "object") props["data-track-params"] = JSON.stringify(tracking);
};

hooks.diffed = (node) => {
  after?.(node);
  if (typeof node.type !== "string") return;
  const { props, __e: element } = node;
  if (props.onAppear || props.onDisappear) watchAppearance(element);
  if (props.onPreAppear) watchApproach(element);
  if (isHydrating()) removeEmptied(element, Object.keys(props));
};

/** An attribute of the markup that the tree doesn't have may stay behind with no value: preact empties it. */
function removeEmptied(element: Element, names: string[]) {
  for (const { name, value } of Array.from(element.attributes)) {
    if (!value && !names.some((known) => known.toLowerCase() === name)) element.removeAttribute(name);
  }
}
