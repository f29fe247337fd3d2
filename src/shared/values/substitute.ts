import { asRecord } from "./objects";

/** Fills "{key}" from the data, a missing key with nothing; "\{key}" stays, without the backslash. Nothing is escaped. */
export function substitute<Text>(text: Text, data?: unknown, pattern = /\\?\{([^{}]+)\}/g): Text | string {
  if (typeof text !== "string" || !data) return text;
  return text.replace(pattern, (match, key: string) => {
    if (match[0] === "\\") return match.slice(1);
    const value = asRecord(data)[key];
    return value === undefined ? "" : String(value);
  });
}
