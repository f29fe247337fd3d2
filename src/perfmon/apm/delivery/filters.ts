import { flatten } from "../../../shared/values/arrays";
import { asRecord, type UnknownRecord } from "../../../shared/values/objects";
import { caught } from "../core/log";
import type { ApmRecord } from "../core/records";

export type RecordFilter = (record: ApmRecord) => boolean;

/** Whether a record passes the `pageFilter`, `apiFilter` and `errorFilter` of the start-up options. */
export function readFilters(options: UnknownRecord): RecordFilter {
  const pageFilter = readFilter(options.pageFilter);
  const apiFilter = readFilter(options.apiFilter);
  const errorFilter = readFilter(options.errorFilter);
  return (record) => {
    const { t, page } = record.common;
    const { url, msg, stack } = record.log;
    if (t === "pv") return true;
    if (!pageFilter(page, record)) return false;
    if (t === "api" && url) return apiFilter(String(url), record);
    if (t === "error" && (msg || stack)) return errorFilter(`${msg ?? ""}${stack ?? ""}`, record);
    return true;
  };
}

/** `{ mode: "ignore" | "match", rules }`; a rule is a string to look for, a pattern, or a predicate on the record. */
function readFilter(option: unknown) {
  const { mode = "ignore", rules: given } = asRecord(option);
  const rules = mode === "ignore" || mode === "match" ? flatten([given]) : [];
  return (subject: string, record: ApmRecord) =>
    rules.some((rule) => matches(rule, subject, record)) === (mode === "match");
}

function matches(rule: unknown, subject: string, record: ApmRecord) {
  if (typeof rule === "function") return caught(() => rule(record));
  // Unlike `test`, `search` starts from the beginning also for a global pattern.
  if (rule instanceof RegExp) return subject.search(rule) >= 0;
  return typeof rule === "string" && rule !== "" && subject.includes(rule);
}
