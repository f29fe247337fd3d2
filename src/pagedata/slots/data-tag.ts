import { isObject, isPlainObject, type UnknownRecord } from "../../shared/values/objects";
import { each } from "./page-helpers";

/** The placeholder in a module's data where a slot's content belongs. */
export interface DataTag {
  __data_source: string;
  __data_param: UnknownRecord;
  /** The gateway API that fills the slot. */
  __data_url?: string;
  __dynamic_param?: UnknownRecord;
  /** For the older clients: "json" or "jsonp", and what to do when the slot fails. */
  __data_type?: string;
  __data_default?: unknown;
  [key: string]: unknown;
}

const isTag = (value: unknown): value is DataTag =>
  isPlainObject(value) && !!value.__data_source && isPlainObject(value.__data_param);

/** The tag that a value is: alone, or as the only element of an array. */
export function readTag(value: unknown) {
  const tag: unknown = Array.isArray(value) && value.length <= 1 ? value[0] : value;
  return isTag(tag) ? tag : undefined;
}

/** A tag and the member of the tree that its content replaces. */
export interface PlacedTag {
  tag: DataTag;
  parent: UnknownRecord;
  key: string;
  /** The keys that lead to it, joined by ".". */
  path: string;
}

/** Finds all tags below `parent[key]`, that member included. */
export function findTags(parent: UnknownRecord, key: string, path = key, found: PlacedTag[] = []) {
  const value = parent[key];
  const tag = readTag(value);
  if (tag) found.push({ tag, parent, key, path });
  else if (isObject(value)) each(value, (member) => findTags(value, `${member}`, `${path}.${member}`, found));
  return found;
}
