import { attempt } from "../../../shared/guarded";

/** What errors and error events inherit. */
export const errorKeys = ["name", "message", "code", "stack", "filename", "colno", "lineno"];

/** Any value as a string. Of an object it takes the own members, and the inherited ones that are named. */
export function serialize(value: unknown, inheritedKeys: string[] = []): string {
  if (Array.isArray(value)) return value.map((item) => serialize(item, inheritedKeys)).join(",");
  return isCopied(value) ? JSON.stringify(copy(value, inheritedKeys)) : String(value);
}

/** "Object", "Date", "Error" and so on, whichever frame the value comes from. */
const typeTag = (value: unknown): string => Object.prototype.toString.call(value).slice(8, -1);

/** Errors and other objects with members of interest; the rest have a useful string form of their own. */
const isCopied = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && !/^(Null|Array|Boolean|Date|Number|RegExp|String)$/.test(typeTag(value));

/** The object's members, as far as they can be serialized. */
function copy(value: Record<string, unknown>, inheritedKeys: string[]) {
  const names = new Set(Object.getOwnPropertyNames(value));
  for (const name of inheritedKeys) if (name in value) names.add(name);
  if (!names.size) return "__Empty_Object__";
  const result: Record<string, unknown> = {};
  // A getter that throws ends the copy.
  attempt(() => {
    for (const name of names) result[name] = copyMember(value[name], inheritedKeys);
  });
  return result;
}

function copyMember(member: unknown, inheritedKeys: string[]) {
  try {
    JSON.stringify(member);
  } catch {
    return "__Circular_Reference_Object__";
  }
  return isCopied(member) ? copy(member, inheritedKeys) : member;
}
