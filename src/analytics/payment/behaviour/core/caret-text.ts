// The form of parameters in markup and in lines: "key=value^key=value", or "first^second". Nothing is escaped.
import { isObject } from "../../../../shared/values/objects";

export function stringify(value: unknown, separator = "^") {
  if (Array.isArray(value)) return value.join(separator);
  if (!isObject(value)) return "";
  return Object.entries(value)
    .map(([key, member]) => `${key}=${member ?? ""}`)
    .join(separator);
}

export function parse(text: unknown, separator = "^") {
  if (typeof text !== "string") return null;
  const parts = text.split(separator);
  if (!text.includes("=")) return parts;
  const values: Record<string, string> = {};
  for (const part of parts.filter(Boolean)) {
    const [key = "", value = ""] = part.split("=");
    values[key] = value;
  }
  return values;
}
