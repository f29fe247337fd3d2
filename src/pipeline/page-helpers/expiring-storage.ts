interface StoredRecord {
  value: unknown;
  /** Epoch milliseconds, as is `expires`. */
  lastModified: number;
  expires: number | "Infinity";
}

/** Values in local storage that expire. Unlike `shared/storage.ts` it lets errors through: its callers handle them. */
export const storage = {
  ns: "ns.ark.",

  /** `expires` is a timestamp; without one the value stays. */
  set(name: string, value: unknown, expires?: number) {
    const record: StoredRecord = { value, lastModified: Date.now(), expires: expires || "Infinity" };
    localStorage.setItem(storage.ns + name, JSON.stringify(record));
  },
  get(name: string, ignoreExpiry?: boolean) {
    const { value, expires = 0 } = read(name);
    return ignoreExpiry || Date.now() < expires ? value : undefined;
  },
  remove(name: string) {
    localStorage.removeItem(storage.ns + name);
  },
  getExpires: (name: string) => read(name).expires,
  getLastModified: (name: string) => read(name).lastModified,
};

function read(name: string) {
  const record: Partial<StoredRecord> = JSON.parse(localStorage.getItem(storage.ns + name) ?? "{}");
  return { ...record, expires: record.expires === "Infinity" ? Number.POSITIVE_INFINITY : record.expires };
}
