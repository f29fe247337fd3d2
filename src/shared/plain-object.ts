/** True for a plain object only: not for a list, null, a text or a number. */
export function isPlainObject(value: unknown): value is Record<string, any> {
  return Object.prototype.toString.call(value) === "[object Object]";
}
