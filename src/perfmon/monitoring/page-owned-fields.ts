import type { Generation } from "./generations";
import type { LogRecord } from "./log-record";

const maxCustomFieldLength = 128;

/** A copy in which `bl1` and its like have the collector's names. */
export function renameLongFields(record: LogRecord, { longFields }: Generation) {
  const renamed: LogRecord = {};
  for (const [name, value] of Object.entries(record))
    renamed[longFields.test(name) ? `w_${name}` : name] = value;
  return renamed;
}

/** A copy in which `c1` and its like are strings that the collector has room for. */
export function cutCustomFields(record: LogRecord, { customFields, customFieldText }: Generation) {
  const cut = { ...record };
  for (const [name, value] of Object.entries(record)) {
    if (value === undefined || !customFields.test(name)) continue;
    cut[name] = (typeof value === "string" ? value : customFieldText(value))?.slice(0, maxCustomFieldLength);
  }
  return cut;
}
