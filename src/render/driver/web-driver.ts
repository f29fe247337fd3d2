import { convertUnits, documentDriver, h, render, type Style, setUnits } from "../../platform/components";
import { nodeOperations, tagName } from "./node-operations";
import { normaliseStyle } from "./normalise-style";

export const webDriver = {
  ...documentDriver,
  ...nodeOperations,
  toCss: (style: Style) => convertUnits(normaliseStyle(style)),
  createElement(type: string, props?: Record<string, any>) {
    const place = document.createElement("div");
    render(h(tagName(type), { ...props, children: null }), place, { driver: webDriver });
    return place.removeChild(place.firstChild!) as HTMLElement;
  },
  setStyle(node: HTMLElement, style: Style) {
    const css = webDriver.toCss(style);
    for (const name in css) {
      if (name.startsWith("--")) node.style.setProperty(name, String(css[name]));
      else (node.style as any)[name] = css[name];
    }
  },
  setViewportWidth: (viewportWidth: number) => setUnits({ viewportWidth }),
  setUnitPrecision: (decimals: number) => setUnits({ decimals }),
  setDecimalPixelTransformer: (toLength: (units: number) => string) => setUnits({ toLength }),
};
