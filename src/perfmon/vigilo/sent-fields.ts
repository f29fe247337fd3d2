import type { LogRecord } from "../monitoring/log-record";

const maxCustomFieldLength = 128;

/** A record as it is sent: without its private members, custom fields in the collector's form. */
export function sentFields(record: LogRecord) {
  const sent: LogRecord = {};
  for (const [name, value] of Object.entries(record)) {
    if (name.startsWith("_")) continue;
    if (/^bl([1-9]|1[0-5])$/.test(name)) sent[`w_${name}`] = value;
    else sent[name] = /^c([1-9]|10)$/.test(name) ? truncate(value) : value;
  }
  return sent;
}

function truncate(value: unknown) {
  const text = typeof value === "string" ? value : JSON.stringify(value);
  return text?.slice(0, maxCustomFieldLength);
}
