import { flattenStyle, type Style, type StyleRecord } from "../../../platform/components";

export interface SizeProps {
  /** Also as a string: "width:100rpx;height:100rpx". */
  style?: Style | string;
  /** The image's intrinsic size, from which a missing height follows. */
  width?: number | string;
  height?: number | string;
}

/** The style as one record. A missing height follows from the width where the intrinsic size is known. */
export function pictureStyle({ style, width, height }: SizeProps): StyleRecord {
  const flat = typeof style === "string" ? parseStyle(style) : flattenStyle(style);
  const shownWidth = flat.width;
  if (!shownWidth || flat.height || !width || !height) return flat;
  const ratio = Number(height) / Number(width);
  if (typeof shownWidth === "number") return { height: Math.trunc(shownWidth * ratio), ...flat };
  const [, number = "", unit = ""] = /^([\d.]+)([a-z]+)$/.exec(String(shownWidth)) ?? [];
  // A percentage of the parent's width says nothing about heights; there the browser keeps the aspect ratio.
  if (!number) return flat;
  const shownHeight = unit.endsWith("px")
    ? Math.trunc(Number.parseInt(number, 10) * ratio)
    : Number(number) * ratio;
  return { height: shownHeight + unit, ...flat };
}

function parseStyle(cssText: string) {
  const style: StyleRecord = {};
  for (const declaration of cssText.replace(/\s/g, "").split(";")) {
    const colon = declaration.indexOf(":");
    const name = declaration.slice(0, colon).replace(/-(.)/g, (_, letter: string) => letter.toUpperCase());
    const value = declaration.slice(colon + 1);
    if (colon > 0) style[name] = Number.isNaN(+value) ? value : +value;
  }
  return style;
}
