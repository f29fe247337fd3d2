// Reads the task platform's responses.
import { attempt } from "../../../shared/guarded";
import { asRecord, asString, type UnknownRecord } from "../../../shared/values/objects";
import { recordsOf } from "../draft";

/** An object that may come as JSON, in which the platform writes a quote inside a string as "&quot;". */
export function parseContent(content: unknown) {
  if (typeof content !== "string") return asRecord(content);
  const report = (error: unknown) => console.error("Error safeJSONParse = ", error);
  return asRecord(attempt(() => JSON.parse(content.replace(/&quot;/g, '\\"')), report));
}

/** The strategy that the platform has chosen for each task, by the task's id. */
export function strategiesOf({ data }: UnknownRecord, log: (...values: unknown[]) => void) {
  const content = parseContent(data);
  log("tempPluginRes parse = ", content);
  const { result = [], trackParams } = content;
  if (!Array.isArray(result)) console.error("Error normalizePluginRes = ", result);
  const strategies: Record<string, UnknownRecord | undefined> = Object.create(null);
  for (const entry of recordsOf(result)) {
    const ownParams = { ...asRecord(trackParams), bftTag: entry.bftTag || "" };
    strategies[asString(entry.taskId)] = { ...entry, trackParams: ownParams };
  }
  log("resData = ", strategies);
  return strategies;
}

/** Turns a strategy's key, "size^big|color^red", into the codes that the task's `additions` give its parts. */
export function decodeKey(key: unknown, additions: unknown) {
  if (!key) return key;
  return String(key)
    .split("|")
    .map((part) => {
      const [dimensionKey, optionKey] = part.split("^");
      const dimension = recordsOf(additions).find((entry) => entry.key === dimensionKey);
      const option = recordsOf(dimension?.options).find((entry) => entry.key === optionKey);
      return { k: dimension?.code ?? dimensionKey, v: option?.code ?? optionKey };
    });
}
