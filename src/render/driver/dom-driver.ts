import { documentDriver, h, render, type Style, type StyleRecord } from "../../platform/components";
import type { UnknownRecord } from "../../shared/values/objects";
import { answerEarlyTaps, keepTaps } from "./early-taps";
import { nodeOperations, tagName } from "./node-operations";

/** A driver for browsers; its builds differ in how they turn styles into CSS. */
export const createDomDriver = (toCss: (style: Style) => StyleRecord) => ({
  ...documentDriver,
  ...nodeOperations,
  keepTaps,
  afterRender(options: { container: Element; hydrate: boolean }) {
    documentDriver.afterRender(options);
    answerEarlyTaps(options.hydrate);
  },
  /** Rendered like any other element, so that props mean the same here. */
  createElement(type: string, props?: UnknownRecord) {
    const parent = document.createElement("div");
    render(h(tagName(type), { ...props, children: null }), parent);
    return parent.removeChild(parent.firstElementChild!);
  },
  setStyle(node: HTMLElement, style: Style) {
    for (const [name, value] of Object.entries(toCss(style))) {
      if (name.startsWith("--")) node.style.setProperty(name, String(value));
      else Reflect.set(node.style, name, value);
    }
  },
});
