// `$data` is written by editors on the page platform, so any member may be missing or of another type.
import { asArray, asRecord, asString } from "../../shared/values/objects";

export interface SectionProps {
  /** The component's entry in `$data`. */
  data: unknown;
}

/** An object of which the named members are strings, or missing. */
export type Texts<Name extends string> = Partial<Record<Name, string>>;

export function readTexts<Name extends string>(value: unknown, ...names: Name[]) {
  const texts: Texts<Name> = {};
  for (const name of names) texts[name] = asString(asRecord(value)[name]) || undefined;
  return texts;
}

export const readList = <Name extends string>(list: unknown, ...names: Name[]) =>
  asArray(list).map((item) => readTexts(item, ...names));

/** Tags come as an array or joined by commas; the item keeps the array. */
export function readTags(value: unknown) {
  const item = asRecord(value);
  if (item.tags && typeof item.tags === "string") item.tags = item.tags.split(",");
  return asArray(item.tags).map(asString);
}
