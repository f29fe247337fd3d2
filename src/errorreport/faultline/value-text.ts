const errorKeys = ["name", "message", "code", "stack", "filename", "colno", "lineno"];

/** Any value as text, as it stands in the record of a rejected promise. */
export function valueText(value: unknown): string {
  if (Array.isArray(value)) return value.map(valueText).join(",");
  return isObject(value) ? JSON.stringify(copy(value)) : String(value);
}

/** "Object", "Date", "Error" and so on, whichever frame the value comes from. */
export const kindOf = (value: unknown): string => Object.prototype.toString.call(value).slice(8, -1);

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && !/^(Null|Array|Boolean|Date|Number|RegExp|String)$/.test(kindOf(value));

/** The object's own members and those that errors inherit, as far as they can be written. */
function copy(value: Record<string, unknown>) {
  const names = new Set(Object.getOwnPropertyNames(value));
  for (const name of errorKeys) if (name in value) names.add(name);
  if (!names.size) return "__Empty_Object__";
  const result: Record<string, unknown> = {};
  try {
    for (const name of names) result[name] = copyMember(value[name]);
  } catch {
    // a member that can't be read ends the copy
  }
  return result;
}

function copyMember(member: unknown) {
  try {
    JSON.stringify(member);
  } catch {
    return "__Circular_Reference_Object__";
  }
  return isObject(member) ? copy(member) : member;
}
