/*
 * Flattens a style into one CSS record, converting numbers by the page's setting and `rpx` strings
 * to `vw`. The setting is read anew for each number, so it must be in place before styles are
 * converted.
 */
import type { Style, StyleRecord } from "../../platform/components";
import { rpxLengths } from "../../platform/components/styles";
import { globalScope } from "../../shared/runtime";

const designWidth = 750;

/** `lineHeight` is not among them: on component pages its number is a length. */
const unitlessProperties = new Set(
  `animationIterationCount borderImageOutset borderImageSlice borderImageWidth boxFlex boxFlexGroup boxOrdinalGroup
  columnCount flex flexGrow flexPositive flexShrink flexNegative flexOrder gridRow gridColumn fontWeight lineClamp
  WebkitLineClamp opacity order orphans tabSize widows zIndex zoom`.split(/\s+/),
);

const toVw = (designUnits: number) => `${(100 * designUnits) / designWidth}vw`;

/** A style as CSS, with lengths in the unit that the page has chosen in `__vyxa_adapter`. Nested styles win. */
export function adaptUnits(style: Style, css: StyleRecord = {}) {
  // Null is an object too, and ends up here, where it adds nothing: it does not erase an earlier
  // value.
  const nested: Style[] = [];
  for (const [name, value] of Object.entries(style || {})) {
    if (typeof value === "object") nested.push(value);
    else if (typeof value === "number") css[name] = unitlessProperties.has(name) ? value : toLength(value);
    else if (typeof value === "string" && value)
      css[name] = value.endsWith("rpx") ? convertRpx(value) : value;
  }
  // Nested styles come after all flat properties, so they win even over those written behind them.
  for (const inner of nested) adaptUnits(inner, css);
  return css;
}

function toLength(designUnits: number) {
  const { type = "rem", ratio = 100 } = globalScope.__vyxa_adapter ?? {};
  if (type === "rem") return `${designUnits / ratio}rem`;
  if (type === "px") return `${(designUnits * ratio) / designWidth}px`;
  return type === "rpx" ? toVw(designUnits) : "";
}

/**
 * A match without a number, as within `url(75rpx)`, stays as it is; "0rpx 75rpx" becomes "0 10vw".
 */
const convertRpx = (value: string) =>
  value.replace(rpxLengths, (match, number?: string) => (!number ? match : +number ? toVw(+number) : "0"));
