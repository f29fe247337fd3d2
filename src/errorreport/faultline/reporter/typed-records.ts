import { amend } from "../../../shared/values/amend";
import { hasOwn, isObject } from "../../../shared/values/objects";
import { printInDebug } from "../core/debug";
import { isSet, type LogRecord } from "../core/log-record";
import { build } from "../core/page-state";
import { toRecord } from "../errors/error-records";

/** For records without a sampling of their own: one in N, or below 1 a share. */
export const defaultSampling = { push: 100, error: 1, perf: 0.1, gatx: 0.01, custom: 0.01, analysis: 4 };

/** True when no check has given a message. Debug mode prints them. */
export function passes(...checks: (string | false)[]) {
  const problems = checks.filter(Boolean);
  for (const problem of problems) printInDebug(problem);
  return !problems.length;
}

/** Has the record the required fields? `success` may have any value. */
export function isValid(operation: string, record: unknown, ...required: string[]): record is LogRecord {
  const prefix = `${build.messagePrefix ?? ""}${operation}：`;
  const hasField = (name: string) =>
    isObject(record) && (name === "success" ? hasOwn(record, name) : record[name]);
  return passes(
    !record && `${prefix}需要传入参数`,
    !isObject(record) && `${prefix}传入参数需要为Object`,
    ...required.map((name) => !hasField(name) && `${prefix}${name}字段为必填字段`),
  );
}

/** Sets the record's type and, unless it has a sampling of its own, the first of the fallbacks that is set. */
export function withType(record: LogRecord, type: string, ...samplingFallbacks: unknown[]) {
  const own = { type, sampling: [record.sampling, ...samplingFallbacks].find(isSet) };
  amend(record, own);
  return { ...toRecord(record), ...own };
}
