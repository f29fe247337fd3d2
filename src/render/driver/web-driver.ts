import { convertUnits, documentDriver, h, render, type Style, setUnits } from "../../platform/components";
import type { UnknownRecord } from "../../shared/objects";
import { nodeOperations, tagName } from "./node-operations";
import { normaliseStyle } from "./normalise-style";

export const toNormalisedCss = (style: Style) => convertUnits(normaliseStyle(style));

export const webDriver = {
  ...documentDriver,
  ...nodeOperations,
  /** Rendered like any other element, so that props mean the same here. */
  createElement(type: string, props?: UnknownRecord) {
    const parent = document.createElement("div");
    render(h(tagName(type), { ...props, children: null }), parent);
    return parent.removeChild(parent.firstElementChild!);
  },
  setStyle(node: HTMLElement, style: Style) {
    for (const [name, value] of Object.entries(toNormalisedCss(style))) {
      if (name.startsWith("--")) node.style.setProperty(name, String(value));
      else Reflect.set(node.style, name, value);
    }
  },
  setViewportWidth: (viewportWidth: number) => setUnits({ viewportWidth }),
  setUnitPrecision: (decimals: number) => setUnits({ decimals }),
  setDecimalPixelTransformer: (toLength: (designUnits: number) => string) => setUnits({ toLength }),
};
