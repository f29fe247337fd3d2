import { attempt } from "../../../shared/guarded";
import { withoutSecretFields } from "../../../shared/reporting/credential-removal";
import { cutText, finiteJson } from "../../../shared/reporting/finite-json";

/** What errors and error events inherit. */
export const errorKeys = ["name", "message", "code", "stack", "filename", "colno", "lineno"];

const circular = "__Circular_Reference_Object__";
/** How many values are looked at, for all of one error and for one of its members. It may lead to the whole page. */
const maxValues = 50_000;
const maxMemberValues = 10_000;
/** Of its strings together. A record with more is refused as a beacon. */
const maxLength = 20_000;

interface Copying {
  inheritedKeys: string[];
  /** How many more values and characters there is room for. */
  values: number;
  length: number;
}

/** Any value as a string. Of an object it takes the own members, and the inherited ones that are named. */
export const serialize = (value: unknown, inheritedKeys: string[] = []) =>
  write(value, { inheritedKeys, values: maxValues, length: maxLength }, []);

function write(value: unknown, copying: Copying, parents: unknown[]): string {
  if (parents.includes(value)) return circular;
  if (!Array.isArray(value))
    return isCopied(value) ? JSON.stringify(copy(value, copying, [])) : takeText(String(value), copying);
  // A list may have billions of places, or an iterator of the page's own that never ends.
  const items: unknown[] = value.slice(0, Math.max(copying.values, 0));
  copying.values -= items.length;
  parents.push(value);
  const text = items.map((item) => write(item, copying, parents)).join();
  parents.pop();
  return text;
}

/** "Object", "Date", "Error" and so on, whichever frame the value comes from. */
const typeTag = (value: unknown): string => Object.prototype.toString.call(value).slice(8, -1);

/** Errors and other objects with members of interest; the rest have a useful string form of their own. */
const isCopied = (value: unknown): value is Record<string, unknown> =>
  typeof value === "object" && !/^(Null|Array|Boolean|Date|Number|RegExp|String)$/.test(typeTag(value));

/** The object's members, as far as they can be serialized. */
function copy(value: Record<string, unknown>, copying: Copying, parents: unknown[]) {
  // Each byte of binary data has a name.
  const names = new Set(ArrayBuffer.isView(value) ? [] : Object.getOwnPropertyNames(value));
  for (const name of copying.inheritedKeys) if (name in value) names.add(name);
  if (!names.size) return "__Empty_Object__";
  const result: Record<string, unknown> = {};
  // A getter that throws ends the copy.
  attempt(() => {
    for (const name of names) {
      if (copying.values-- <= 0) break;
      const member = value[name];
      result[name] = copyMember(member, copying, [...parents, value]);
    }
  });
  return result;
}

function copyMember(member: unknown, copying: Copying, parents: unknown[]) {
  // Above all no `toJSON`: it would replace the copy.
  if (typeof member === "function") return undefined;
  if (typeof member === "string") return takeText(member, copying);
  if (parents.includes(member)) return circular;
  const isOutermost = parents.length === 1;
  if (isOutermost || !isCopied(member)) {
    const json = jsonWithin(member, copying);
    if (json === undefined) return circular;
    if (Array.isArray(member)) return withoutSecretFields(JSON.parse(json)[0]);
  }
  return isCopied(member) ? copy(member, copying, parents) : member;
}

function takeText(text: string, copying: Copying) {
  const taken = text.slice(0, copying.length);
  copying.length -= taken.length;
  return taken;
}

/** In a list, since undefined alone has no JSON. */
function jsonWithin(member: unknown, copying: Copying) {
  const budget = { values: Math.min(copying.values, maxMemberValues) };
  copying.values -= budget.values;
  const json = finiteJson([member], budget, cutText);
  copying.values += Math.max(budget.values, 0);
  return json;
}
