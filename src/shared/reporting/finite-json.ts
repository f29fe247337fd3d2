import { attempt } from "../guarded";

const maxValues = 10_000;
/** Longer strings are cut: no record has room for them. */
const maxStringLength = 20_000;

/**
 * The JSON of a value that a page has thrown or passed. Undefined for one that refers to itself, or that leads to more
 * values than are left: `toJSON` can make new ones for ever.
 */
export const finiteJson = (value: unknown, budget = { values: maxValues }) =>
  attempt(() =>
    JSON.stringify(value, (_, member: unknown) => {
      if (budget.values-- <= 0) throw new RangeError("Too many values");
      if (typeof member === "string") return member.slice(0, maxStringLength);
      return ArrayBuffer.isView(member) ? undefined : member;
    }),
  );
