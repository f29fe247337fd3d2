// Numbers in styles are design units: the screen is 750 of them wide, whatever the device.

type StyleValue = string | number | boolean | null | undefined;

/** CSS properties by their camel-case names (`fontSize`). */
export interface StyleRecord {
  [property: string]: StyleValue;
}

/** One style, or several of which the later ones win. */
export type Style = StyleRecord | readonly Style[] | null | undefined | false;

const unitlessProperties =
  /^--|pacity$|ineClamp$|^(fontWeight|lineHeight|flex(Grow|Shrink)?|order|zoom|grid.*|orphans|widows|columns|columnCount|tabSize|borderImage.*|animationIterationCount|zIndex|aspectRatio|scale)$/;
/** Quoted strings and URLs match first, so that an "rpx" inside them stays as it is. */
export const rpxLengths = /"[^"]*"|'[^']*'|url\([^)]*\)|(-?[\d.]+)rpx/g;

const units = {
  /** Design units in the width of the screen. */
  viewportWidth: 750,
  decimals: 4,
  /** Truncates after one decimal more than it keeps, then rounds. */
  toLength(designUnits: number) {
    const precision = 10 ** units.decimals;
    const truncated = Math.trunc((designUnits / units.viewportWidth) * 1000 * precision);
    return `${Math.round(truncated / 10) / precision}vw`;
  },
};

const conversionCache = new Map<string, string>();

export function setUnits(changes: Partial<typeof units>) {
  Object.assign(units, changes);
  conversionCache.clear();
}

/** A style as browsers take it. */
export const toCss = (style: Style) => convertUnits(flattenStyle(style));

/** One record out of a style and those nested in it, which win over its own properties. */
export function flattenStyle(style: Style, onNested?: (name: string, value: Style) => void): StyleRecord {
  const flat: StyleRecord = {};
  const nested: [string, Style][] = [];
  for (const [name, value] of Object.entries(style || {})) {
    if (value && typeof value === "object") nested.push([name, value]);
    // Numeric keys are the empty entries of a style array.
    else if (Number.isNaN(+name)) flat[name] = value;
  }
  for (const [name, value] of nested) {
    onNested?.(name, value);
    Object.assign(flat, flattenStyle(value, onNested));
  }
  return flat;
}

/** Converts the design units of a flat style to CSS lengths, in place. */
export function convertUnits(css: StyleRecord) {
  for (const name in css) {
    const value = css[name];
    // As from `color: isActive && "red"`.
    if (typeof value === "boolean") css[name] = "";
    else if (typeof value === "number" && !unitlessProperties.test(name)) css[name] = units.toLength(value);
    else if (typeof value === "string" && value.includes("rpx")) css[name] = convertRpx(value);
  }
  return css;
}

function convertRpx(value: string) {
  let converted = conversionCache.get(value);
  if (converted === undefined) {
    converted = value.replace(rpxLengths, (match, number?: string) =>
      number ? units.toLength(+number) : match,
    );
    conversionCache.set(value, converted);
  }
  return converted;
}
