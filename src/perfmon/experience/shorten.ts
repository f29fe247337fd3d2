/** A string of at most that length, ending in "..." where it was cut. Undefined for any other value. */
export function shorten(value: unknown, maxLength: number) {
  if (typeof value !== "string") return undefined;
  return value.length > maxLength ? `${value.slice(0, maxLength - 3)}...` : value;
}
