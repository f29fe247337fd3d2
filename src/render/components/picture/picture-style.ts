import { flattenStyle, type Style, type StyleRecord } from "../../../platform/components";

interface Given {
  /** Also as text: "width:100rpx;height:100rpx". */
  style?: Style | string;
  /** The picture's own measures. */
  width?: number | string;
  height?: number | string;
}

/** The style as one record. A missing height follows from the width where the picture's own measures are known. */
export function pictureStyle({ style, width, height }: Given): StyleRecord {
  const given = typeof style === "string" ? parseStyle(style) : flattenStyle(style);
  const shown = given.width;
  if (!shown || given.height || !width || !height) return given;
  const scale = Number(height) / Number(width);
  if (typeof shown === "number") return { height: Math.trunc(shown * scale), ...given };
  const [, number = "", unit = ""] = /^([\d.]+)([a-z]+)$/.exec(shown) ?? [];
  // A share of the parent's width says nothing about heights; there the browser keeps the proportions.
  if (!number) return given;
  const isWhole = unit.endsWith("px");
  const result = isWhole ? Math.trunc(Number.parseInt(number, 10) * scale) : Number(number) * scale;
  return { height: result + unit, ...given };
}

function parseStyle(text: string) {
  const style: StyleRecord = {};
  for (const pair of text.replace(/\s/g, "").split(";")) {
    const at = pair.indexOf(":");
    const name = pair.slice(0, at).replace(/-(.)/g, (_, letter) => letter.toUpperCase());
    const value = pair.slice(at + 1);
    if (at > 0) style[name] = Number.isNaN(+value) ? value : +value;
  }
  return style;
}
