import { hasOwn, type UnknownRecord, valueAt } from "../../shared/values/objects";
import type { Context } from "./types";

/**
 * A copy of the value with each "${source.name}" filled in, anywhere in it; the value itself when it has none.
 * What is filled in stays inside its string, and is not searched for placeholders again.
 */
export function fillPlaceholders(value: unknown, sources: UnknownRecord): unknown {
  const json = JSON.stringify(value) ?? "";
  const filled = json.replace(/\$\{(\w+)\.(\w+)\}/g, (placeholder, source: string, name: string) => {
    if (!hasOwn(sources, source)) return placeholder;
    return JSON.stringify(String(valueAt(sources, source, name) ?? "")).slice(1, -1);
  });
  return filled === json ? value : JSON.parse(filled);
}

/** Fills a tag's parameter from the page's query and from the request. */
export const processDataParam = (value: unknown, context: Context) =>
  fillPlaceholders(value, { urlParam: context.query, gatxParam: context });
