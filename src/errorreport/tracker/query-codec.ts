import { cleanCallUrl, fieldText } from "../../shared/reporting/credential-removal";
import { decodeSafely } from "../../shared/urls/query";
import type { UnknownRecord } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";

const maxUrlValueLength = 512;

const urlForm = (text: string) => encodeText(text.slice(0, maxUrlValueLength));
/** The collector decodes a beacon's query once more. */
export const beaconForm = (text: string) => encodeText(encodeText(text));

/** A field without secrets. */
export const cleanTrackerField = (name: string, value: unknown) =>
  name === "ajaxurl" ? cleanCallUrl(value) : fieldText(name, value);

/** The fields that have a value, without secrets and sorted by name. */
export function encodeQuery(fields: UnknownRecord, excluded: string[], encodeValue = urlForm) {
  return Object.keys(fields)
    .sort()
    .filter((name) => fields[name] !== null && fields[name] !== undefined && !excluded.includes(name))
    .map((name) => `${encodeText(name)}=${encodeValue(cleanTrackerField(name, fields[name]))}`)
    .join("&");
}

/** The parameters of a URL. One without "=" is null; one that is repeated has an array of values. */
export function decodeQuery(url: string) {
  const query = (url.split("?")[1] ?? "").trim().replace(/^[#&]/, "");
  const fields: UnknownRecord = Object.create(null);
  for (const pair of query.replace(/\+/g, " ").split("&")) {
    const [encodedName = "", ...rest] = pair.split("=");
    const name = decodeSafely(encodedName);
    const value = rest.length ? decodeSafely(rest.join("=")) : null;
    const before = fields[name];
    if (!(name in fields)) fields[name] = value;
    else if (Array.isArray(before)) before.push(value);
    else fields[name] = [before, value];
  }
  return fields;
}

export const withoutQuery = (url: string) => url.split("?")[0]!;
