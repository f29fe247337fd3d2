import { isPlainObject } from "../../shared/objects";
import { bus } from "./event-bus";
import { type Params, state } from "./logger";

const store: Params = Object.create(null);

/** Takes the settings that the page declares in its markup. */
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
  return setMetaInfo(key, merge(parsed(store[key]), value));
}

function merge(old: unknown, added: unknown) {
  if (Array.isArray(old)) return old.concat(added);
  return isPlainObject(old) && isPlainObject(added) ? { ...old, ...added } : added;
}

/** A setting of the logger: set by itself, or as one of several in `statora-x-settings`. */
export function setting(key: string) {
  return store[key] ?? asObject(store["statora-x-settings"])[key];
}

export const objectSetting = (key: string) => asObject(setting(key));

function asObject(value: unknown): Params {
  const object = parsed(value);
  return isPlainObject(object) ? object : {};
}

/** Markup can only hold objects and lists as JSON text. */
export function parsed(value: unknown) {
  if (typeof value !== "string" || !/^\s*[[{]/.test(value)) return value;
  try {
    return JSON.parse(value);
  } catch {
    return value;
  }
}
