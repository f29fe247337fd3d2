/** -1, 0 or 1 for dotted versions; a missing or unreadable part counts as 0, so 9.17 equals 9.17.0. */
export function compareVersions(a: string, b: string): -1 | 0 | 1 {
  const left = String(a).split(".");
  const right = String(b).split(".");
  for (let part = 0; part < Math.max(left.length, right.length); part++) {
    const difference = (Number.parseInt(left[part]!, 10) || 0) - (Number.parseInt(right[part]!, 10) || 0);
    if (difference) return difference < 0 ? -1 : 1;
  }
  return 0;
}
