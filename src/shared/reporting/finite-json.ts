import { attempt } from "../guarded";

const maxValues = 10_000;
/** Longer strings are cut: no record has room for them, and patterns that search them take their time. */
const maxStringLength = 20_000;
/** Many long strings are too much, too: this many characters count as one more value. */
const charactersPerValue = 100;

/** The value, a string as far as a record has room for it. */
export const cutText = (value: unknown) =>
  typeof value === "string" ? value.slice(0, maxStringLength) : value;

type Edit = (member: unknown, name: string, holder: Record<string, unknown>) => unknown;

/**
 * The JSON of a value that a page has thrown or passed. Undefined for one that refers to itself, or that leads to more
 * values than are left: `toJSON` can make new ones for ever.
 */
export const finiteJson = (value: unknown, budget = { values: maxValues }, edit: Edit = (member) => member) =>
  attempt(() =>
    JSON.stringify(value, function (this: Record<string, unknown>, name, member: unknown) {
      if (budget.values-- <= 0) throw budget;
      if (ArrayBuffer.isView(member)) return undefined;
      if (typeof member !== "string") return edit(member, name, this);
      const text = member.slice(0, maxStringLength);
      budget.values -= text.length / charactersPerValue;
      return edit(text, name, this);
    }),
  );

/** The same for what has to have a JSON form; throws where there is none. */
export function jsonOf(value: unknown) {
  const json = finiteJson(value);
  if (json === undefined) throw new TypeError("The value has no JSON form");
  return json;
}
