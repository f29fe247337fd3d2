// Module data is what a page's editors typed: any member may be missing or of another type.
import { asArray, asRecord, asString } from "../shared/values/objects";

export type Texts<Key extends string> = Record<Key, string>;

/** The named members as strings; "" for each that is none. */
export function readTexts<Key extends string>(record: unknown, ...keys: Key[]) {
  const texts = {} as Texts<Key>;
  for (const key of keys) texts[key] = asString(asRecord(record)[key]);
  return texts;
}

/** The same for each entry of an array; no array gives no entries. */
export const readEntries = <Key extends string>(entries: unknown, ...keys: Key[]) =>
  asArray(entries).map((entry) => readTexts(entry, ...keys));

/** The page-data service may send a switch as a string. */
export const isOn = (value: unknown) => !!value && value !== "false";
