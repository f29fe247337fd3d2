import { isObject } from "./page-helpers";

/** Stands in a module's data where a slot's content belongs. */
export interface DataTag {
  __data_source: string;
  __data_param: Record<string, any>;
  /** The gateway API that fills the slot. */
  __data_url?: string;
  __dynamic_param?: Record<string, any>;
}

/** The tag that a value is: alone, or as the only element of a list. */
export function readTag(value: any): DataTag | undefined {
  const tag = Array.isArray(value) && value.length <= 1 ? value[0] : value;
  return isObject(tag) && tag.__data_source && isObject(tag.__data_param) ? (tag as DataTag) : undefined;
}

/** A tag and the member of the tree that its content replaces. */
export interface PlacedTag {
  tag: DataTag;
  holder: any;
  key: string;
}

/** Finds all tags below `holder[key]`, that member included. */
export function findTags(holder: any, key: string, found: PlacedTag[] = []) {
  const value = holder[key];
  const tag = readTag(value);
  if (tag) found.push({ tag, holder, key });
  else if (Array.isArray(value) || isObject(value)) {
    for (const member of Object.keys(value)) findTags(value, member, found);
  }
  return found;
}
