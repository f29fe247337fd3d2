import { decodeSafely, parseQuery } from "../../shared/urls/query";
import { hasOwn } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";

/**
 * Strings stored in the window's name, which outlives a page and even its site. Any site that opens the window
 * can write it, so what is read here is outside input.
 */
interface NameStorage {
  getItem(key: string): string | null;
  /** Ignored for an empty key or an absent value. */
  setItem(key: string, value: unknown): void;
  removeItem(key: string): void;
  clear(): void;
  valueOf(): Record<string, string>;
  toString(): string;
}

declare global {
  interface Window {
    nameStorage?: NameStorage;
  }
}

const prefix = "nameStorage:";

/** The page's one store. A second would overwrite the entries of the first with every change. */
export function pageNameStorage() {
  if (typeof window.nameStorage?.setItem !== "function") window.nameStorage = createNameStorage();
  return window.nameStorage;
}

function createNameStorage(): NameStorage {
  let { plainName, entries } = readName(window.name);

  function writeName() {
    const pairs = Object.entries(entries).map(([key, value]) => `${encodeText(key)}=${encodeText(value)}`);
    window.name = pairs.length ? `${prefix}${encodeText(plainName)}?${pairs.join("&")}` : plainName;
  }
  // Another script may have used the name in the meantime.
  window.addEventListener("beforeunload", writeName);

  return {
    getItem: (key) => (hasOwn(entries, key) ? entries[key]! : null),
    setItem(key, value) {
      if (!key || value === undefined || value === null) return;
      entries[key] = String(value);
      writeName();
    },
    removeItem(key) {
      delete entries[key];
      writeName();
    },
    clear() {
      entries = {};
      writeName();
    },
    valueOf: () => entries,
    toString: () => (window.name.startsWith(prefix) ? window.name : prefix + window.name),
  };
}

/** "nameStorage:<plain name>?<key>=<value>&…", or a plain name alone. */
function readName(name: string): { plainName: string; entries: Record<string, string> } {
  if (!name.startsWith(prefix)) return { plainName: name, entries: {} };
  const [plainName = "", query = ""] = name.slice(prefix.length).split(/[:?]/);
  return { plainName: decodeSafely(plainName), entries: parseQuery(query) };
}
