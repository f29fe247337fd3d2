import { isObject } from "../../../shared/objects";
import { printInDebug } from "../core/debug";
import type { LogRecord } from "../core/log-record";

/** Has the record the required fields? Debug mode prints what is wrong. `success` may have any value. */
export function isValid(operation: string, record: unknown, ...required: string[]): record is LogRecord {
  const hasField = (name: string) => isObject(record) && (name === "success" ? name in record : record[name]);
  const problems = [
    !record && "需要传入参数",
    !isObject(record) && "传入参数需要为Object",
    ...required.map((name) => !hasField(name) && `${name}字段为必填字段`),
  ].filter(Boolean);
  for (const problem of problems) printInDebug(`${operation}：${problem}`);
  return !problems.length;
}
