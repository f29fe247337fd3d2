/** Packages whose name has no family before it. */
const singleNames = ["detail-m"];

/** A module id is its package, as a rule the first two parts, and the entry in it. */
export function splitId(id: string) {
  const parts = id.split("/");
  const length = singleNames.includes(parts[0]!) ? 1 : 2;
  return { package: parts.slice(0, length).join("/"), entry: parts.slice(length).join("/") };
}
