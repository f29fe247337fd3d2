import { API, JSERR, type LogRecord, RESERR } from "./log-record";

const telling: Record<number, string[]> = {
  [JSERR]: ["w_url", "w_ref", "w_msg", "w_line", "w_col"],
  [API]: ["w_res", "w_method", "w_rc"],
  [RESERR]: ["w_url", "w_ref", "w_res", "w_type"],
};

/** Records with the same hash tell of the same event; "" for those that are always told apart. */
export function contentHash(record: LogRecord) {
  const names = telling[record.category];
  return names ? ["category", "uid", ...names].map((name) => record[name] ?? "").join("") : "";
}
