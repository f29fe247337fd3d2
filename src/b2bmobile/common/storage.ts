// Local values are stored as plain text, session values as JSON. None of these throws.
import { attempt } from "../../shared/guarded";
import { localStore, sessionStore } from "../../shared/storage";
import { parseJson } from "../../shared/values/parse-json";

/** The value as JSON where it parses, else as a string. */
export function getLocal(key: string): unknown {
  const text = localStore.get(key);
  const value = parseJson(text);
  return value === undefined ? text : value;
}

export function setLocal(key: string, value: unknown) {
  localStore.set(key, String(value));
}

/** False when the value is no JSON, or storage is refused. */
export function getSession(key: string): unknown {
  try {
    const text = sessionStorage.getItem(key);
    return text === null ? undefined : JSON.parse(text);
  } catch (error) {
    console.error(error);
    return false;
  }
}

export const setSession = (key: string, value: unknown) =>
  sessionStore.set(key, JSON.stringify(value), console.error);

export const clearSession = () => attempt(() => sessionStorage.clear());

export const sessionNumber = (key: string) => Number(getSession(key)) || 0;

/** Adds one to a session counter, and returns the new count. */
export function countInSession(key: string) {
  const count = sessionNumber(key) + 1;
  setSession(key, count);
  return count;
}
