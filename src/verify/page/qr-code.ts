import { encode } from "uqr";

interface QRCodeOptions {
  text: string;
  width: number;
  height: number;
  colorDark?: string;
}

/** Draws a QR code into a container. */
export class QRCode {
  constructor(container: Element, { text, width, height, colorDark = "#000" }: QRCodeOptions) {
    const { data, size } = encode(text, { border: 0 });
    // Modules of whole pixels keep so small a code readable on a screen of low density.
    const side = Math.min(width, height);
    const viewSize = side / (Math.floor(side / size) || side / size);
    const origin = (size - viewSize) / 2;
    const modules = data.map((row, y) =>
      row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : "")).join(""),
    );
    const viewBox = `${origin} ${origin} ${viewSize} ${viewSize}`;
    const svg = svgElement("svg", { width, height, viewBox, role: "img", "aria-label": text });
    svg.append(svgElement("path", { d: modules.join(""), fill: colorDark, "shape-rendering": "crispEdges" }));
    container.append(svg);
  }
}

function svgElement(name: string, attributes: Record<string, string | number>) {
  const made = document.createElementNS("http://www.w3.org/2000/svg", name);
  for (const [key, value] of Object.entries(attributes)) made.setAttribute(key, String(value));
  return made;
}

declare global {
  interface Window {
    QRCode?: typeof QRCode;
  }
}
