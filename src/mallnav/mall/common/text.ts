const entities: Record<string, string> = { "&": "&amp;", "<": "&lt;", ">": "&gt;", "\u00a0": "&nbsp;" };

/** For an element's content; quotes stay. */
export const escapeHTML = (text: unknown) =>
  String(text ?? "").replace(/[&<>\u00a0]/g, (sign) => entities[sign] ?? sign);

/** A nick as cookies hold it, with "%XX", "%uXXXX" and "\uXXXX" escapes, as markup. */
export const nickMarkup = (escaped: string) => escapeHTML(unescape(escaped.replace(/\\u/g, "%u")));

/** From the largest: where a range starts, the step that it is cut down to, its unit and the unit's name. */
const pointRanges = [
  [1e8, 1e8, 1e8, "亿"],
  [1e7, 1e7, 1e7, "千万"],
  [1e6, 1e6, 1e6, "百万"],
  [1e5, 1e4, 1e4, "万"],
  [1e4, 1e3, 1e4, "万"],
] as const;

/** 12345 is "1.2万+". */
export function formatPoint(points: number) {
  const range = pointRanges.find(([from]) => points >= from);
  if (!range) return `${points}`;
  const [, step, unit, name] = range;
  const rest = points % step;
  return `${(points - rest) / unit}${name}${rest ? "+" : ""}`;
}
