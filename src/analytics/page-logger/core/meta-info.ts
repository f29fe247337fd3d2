import { isPlainObject, type UnknownRecord } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { bus, state } from "./state";

const store: UnknownRecord = Object.create(null);

/** Seeds the store with the settings that the page declares in its markup. */
export function readMetaTags() {
  const tags = document.querySelectorAll<HTMLMetaElement>('meta[name^="statora-"],meta[name^="ms_"]');
  for (const { name, content } of tags) store[name] = content;
  state.meta_info = { ...store };
}

export const getMetaInfo = (key: string) => store[key];

export function setMetaInfo(key: string, value: unknown, options?: unknown) {
  if (!key || typeof key !== "string") return undefined;
  store[key] = value;
  state.meta_info = { ...store };
  bus.publish("setMetaInfo", key, value, options);
  return true;
}

export function appendMetaInfo(key: string, value: unknown) {
  return setMetaInfo(key, merge(parseIfJson(store[key]), value));
}

function merge(old: unknown, added: unknown) {
  if (Array.isArray(old)) return old.concat(added);
  return isPlainObject(old) && isPlainObject(added) ? { ...old, ...added } : added;
}

/** A setting of the logger: under its own key, or one of several in `statora-x-settings`. */
export const setting = (key: string) => store[key] ?? toObject(store["statora-x-settings"])[key];

export const objectSetting = (key: string) => toObject(setting(key));

function toObject(value: unknown): UnknownRecord {
  const object = parseIfJson(value);
  return isPlainObject(object) ? object : {};
}

/** Markup can hold objects and arrays only as JSON. */
export const parseIfJson = (value: unknown) =>
  typeof value === "string" && /^\s*[[{]/.test(value) ? (parseJson(value) ?? value) : value;
