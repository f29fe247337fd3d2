import { attempt } from "../../../shared/guarded";
import { cleanCallUrl, cleanField } from "../../../shared/reporting/credential-removal";
import { jsonOf } from "../../../shared/reporting/finite-json";
import { flatMap } from "../../../shared/values/arrays";
import { isPlainObject, type UnknownRecord } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import type { Settings } from "./contract";

/** Undefined for what isn't sent: nothing, null, functions, dates, elements. */
function fieldText(value: unknown) {
  if (isPlainObject(value) || Array.isArray(value)) return jsonOf(value);
  return ["string", "number", "boolean"].includes(typeof value) ? String(value) : undefined;
}

/** Without credentials. */
function pairs(
  fields: [name: string, value: unknown][],
  clean: (name: string, text: string) => string = cleanField,
) {
  const encoded: string[] = [];
  for (const [name, value] of fields) {
    const text = fieldText(value);
    if (text !== undefined) encoded.push(`${name}=${encodeText(clean(name, text))}`);
  }
  return encoded;
}

const cleanCallField = (name: string, text: string) =>
  name === "url" ? cleanCallUrl(text) : cleanField(name, text);

/** Encoded twice, so that an entry is one value of the record and never holds the "|" between entries. */
export const encodeEntry = (fields: UnknownRecord) =>
  encodeText(pairs(Object.entries(fields), fields.type === "api" ? cleanCallField : cleanField).join("&"));

const isSent = ([name, value]: [string, unknown]) =>
  !name.includes("plugin_") &&
  name !== "requiredFields" &&
  name !== "maxUrlLength" &&
  (value === 0 || !!value);

export function recordBody(entries: string, settings: Settings) {
  // One by one: a setting that has no JSON form must not cost every record.
  const sent = flatMap(
    Object.entries(settings).filter(isSent),
    (setting) => attempt(() => pairs([setting])) ?? [],
  );
  return [`msg=${entries}`, ...sent].join("&");
}
