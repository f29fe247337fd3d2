// Numbers in styles are design units: the screen is 750 of them wide, whatever the device.

type StyleValue = string | number | null | undefined | false;

/** CSS properties by their script names (`fontSize`). */
export interface StyleRecord {
  [property: string]: StyleValue;
}

/** One style, or several of which the later ones win. */
export type Style = StyleRecord | readonly Style[] | null | undefined | false;

const plainNumbers =
  /^--|pacity$|ineClamp$|^(fontWeight|lineHeight|flex(Grow|Shrink)?|order|zoom|grid.*|orphans|widows|columns|columnCount|tabSize|borderImage.*|animationIterationCount|zIndex|aspectRatio|scale)$/;
const lengthsInText = /"[^"]*"|'[^']*'|url\([^)]*\)|(-?[\d.]+)rpx/g;

const units = {
  /** Design units in the width of the screen. */
  viewportWidth: 750,
  decimals: 4,
  toLength(number: number) {
    const precision = 10 ** units.decimals;
    const tenfold = Math.trunc((number / units.viewportWidth) * 1000 * precision);
    return `${Math.round(tenfold / 10) / precision}vw`;
  },
};

const converted = new Map<string, string>();

export function setUnits(changes: Partial<typeof units>) {
  Object.assign(units, changes);
  converted.clear();
}

/** A style as browsers take it. */
export const toCss = (style: Style) => convertUnits(flattenStyle(style));

/** One record out of a style and those nested in it, which win over its own properties. */
export function flattenStyle(style: Style, onNested?: (name: string, value: Style) => void): StyleRecord {
  const flat: StyleRecord = {};
  const nested: string[] = [];
  const given = (style || {}) as Record<string, any>;
  for (const name in given) {
    if (given[name] && typeof given[name] === "object") nested.push(name);
    else if (Number.isNaN(+name)) flat[name] = given[name];
  }
  for (const name of nested) {
    onNested?.(name, given[name]);
    Object.assign(flat, flattenStyle(given[name], onNested));
  }
  return flat;
}

/** Writes the design units of a flat style as lengths, in place. */
export function convertUnits(css: StyleRecord) {
  for (const name in css) {
    const value = css[name];
    if (typeof value === "number") {
      if (!plainNumbers.test(name)) css[name] = units.toLength(value);
    } else if (value && value.indexOf("rpx") > 0) css[name] = convertText(value);
  }
  return css;
}

function convertText(text: string) {
  let result = converted.get(text);
  if (result === undefined) {
    result = text.replace(lengthsInText, (found, number) => (number ? units.toLength(+number) : found));
    converted.set(text, result);
  }
  return result;
}
