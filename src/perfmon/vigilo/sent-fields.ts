import type { LogRecord } from "../monitoring/log-record";

const longestFreeField = 128;

/** A record as it is sent: without its private members, free fields in the collector's form. */
export function sentFields(record: LogRecord) {
  const sent: LogRecord = {};
  for (const name of Object.keys(record)) {
    const value = record[name];
    if (name.startsWith("_")) continue;
    if (/^bl([1-9]|1[0-5])$/.test(name)) sent[`w_${name}`] = value;
    else sent[name] = /^c([1-9]|10)$/.test(name) ? shorten(value) : value;
  }
  return sent;
}

function shorten(value: unknown) {
  const text = typeof value === "string" ? value : JSON.stringify(value);
  return text?.slice(0, longestFreeField);
}
