import { attempt } from "../guarded";

/** What a page logs may be long, but not without end: `toJSON` can make new values for ever. */
const maxValues = 50_000;
/** This many characters count as one more value. */
const charactersPerValue = 100;
/** Each byte of binary data has a name, and browsers make them all before the first is asked for. */
const maxBytes = 10_000;
const maxStringLength = 20_000;

/** The value, a string as far as a record of an error has room for it: patterns that search it take their time. */
export const cutText = (value: unknown) =>
  typeof value === "string" ? value.slice(0, maxStringLength) : value;

type Edit = (member: unknown) => unknown;

function write(value: unknown, budget: { values: number }, edit?: Edit) {
  return JSON.stringify(value, (_, member: unknown) => {
    if (ArrayBuffer.isView(member) && member.byteLength > maxBytes) return undefined;
    const edited = edit ? edit(member) : member;
    budget.values -= 1 + (typeof edited === "string" ? edited.length / charactersPerValue : 0);
    if (budget.values < 0) throw budget;
    return edited;
  });
}

/** The JSON of any value. Undefined for one that refers to itself, or that leads to more values than are left. */
export const finiteJson = (value: unknown, budget = { values: maxValues }, edit?: Edit) =>
  attempt(() => write(value, budget, edit));

/** The same, but it throws where a value refers to itself. */
export function jsonOf(value: unknown): string | undefined {
  const budget = { values: maxValues };
  try {
    return write(value, budget);
  } catch (error) {
    // A RangeError tells of too many levels.
    if (error === budget || error instanceof RangeError) return undefined;
    throw error;
  }
}
