import { options, type VNode } from "preact";
import { isSafeUrl } from "../../shared/urls/safe-url";
import { isObject, type UnknownRecord } from "../../shared/values/objects";
import { watchAppear, watchPreAppear } from "./appear-events";
import { createRefChainer } from "./element-refs";
import { claimWhenHydrating } from "./hydration";
import { type Style, type StyleRecord, toCss } from "./styles";

type HostProps = { style?: Style | string } & UnknownRecord;

let convertStyle = toCss;

/** Chooses what turns styles into CSS, for all elements that are created from now on. A driver calls it as it loads. */
export function setStyleConverter(converter: (style: Style) => StyleRecord) {
  convertStyle = converter;
}

/** Teaches preact's plain elements what page modules expect of them. Once a page. */
export function extendHostElements() {
  const addAppearRef = createRefChainer(watchAppear);
  const addPreAppearRef = createRefChainer(watchPreAppear);
  const { vnode: previousVnode, diffed: previousDiffed } = options;

  options.vnode = (vnode: VNode<HostProps>) => {
    const { type, props } = vnode;
    // Text has no type either, but no object as its props: preact would write "[object Object]".
    if (!type && isObject(props)) throw new TypeError("an element's component is undefined");
    if (typeof type === "string") {
      normaliseProps(props);
      if (type === "a" || type === "area") dropUnsafeUrl(props, "href");
      if (type === "iframe") dropUnsafeUrl(props, "src");
      if (props.onAppear || props.onDisappear) addAppearRef(vnode);
      if (props.onPreAppear) addPreAppearRef(vnode);
    }
    previousVnode?.(vnode);
  };

  options.diffed = (vnode) => {
    previousDiffed?.(vnode);
    claimWhenHydrating(vnode);
  };
}

function normaliseProps(props: HostProps) {
  if (props.style && typeof props.style === "object") props.style = convertStyle(props.style);
  if (props.class) {
    props.className = props.className ? `${props.className} ${props.class}` : props.class;
    delete props.class;
  }
  const tracking = props["data-track-params"];
  if (isObject(tracking)) props["data-track-params"] = JSON.stringify(tracking);
}

function dropUnsafeUrl(props: HostProps, name: string) {
  // The DOM stringifies whatever it is given, so ["javascript:…"] would run as well.
  if (!isSafeUrl(String(props[name]))) delete props[name];
}
