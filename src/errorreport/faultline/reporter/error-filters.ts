import { quietly } from "../core/debug";
import type { LogRecord } from "../core/log-record";

/** Returns something truthy for an error that the page knows of and doesn't want counted. */
export type ErrorFilter = (record: LogRecord) => unknown;

/** An error that a filter matches becomes a custom record. */
export function applyFilters(filters: ErrorFilter[] | undefined, record: LogRecord) {
  const message = record.message || record.msg;
  const matches = (filter: ErrorFilter) => quietly(() => filter({ ...record, message }));
  if (record.type === "error" && filters?.some(matches)) {
    record.type = "manual";
    record.code = "bypass-error-validator-check-true";
  }
  return record;
}
