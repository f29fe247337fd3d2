import { API, JSERR, type LogRecord, RESERR } from "./log-record";

const identifyingFields: Record<number, string[]> = {
  [JSERR]: ["w_url", "w_ref", "w_msg", "w_line", "w_col"],
  [API]: ["w_res", "w_method", "w_rc"],
  [RESERR]: ["w_url", "w_ref", "w_res", "w_type"],
};

/** Records with the same hash describe the same event; "" for categories that are never merged. */
export function contentHash(record: LogRecord) {
  const names = identifyingFields[Number(record.category)];
  return names ? ["category", "uid", ...names].map((name) => record[name] ?? "").join("") : "";
}
