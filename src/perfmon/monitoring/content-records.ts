import type { ApiCallReport } from "../../platform/contracts/reporting";
import { attempt } from "../../shared/guarded";
import { stackFrames } from "../../shared/reporting/error-events";
import { cutText, jsonOf } from "../../shared/reporting/finite-json";
import { joinPairs } from "../../shared/urls/query";
import { asRecord, isObject } from "../../shared/values/objects";
import { apiKinds } from "./api-records";
import { API, JSERR, type LogRecord } from "./log-record";

/** The record of an error object; undefined for any other value. */
export function errorRecord(error: unknown, extra?: LogRecord): LogRecord | undefined {
  if (!/(Error|Exception)]$/.test(Object.prototype.toString.call(error))) return undefined;
  // Firefox only.
  const { fileName, lineNumber, columnNumber } = asRecord(error);
  return {
    ...extra,
    category: JSERR,
    w_msg: cutText(attempt(() => String(error))),
    stack: stackFrames(error),
    w_file: fileName || "",
    w_line: lineNumber,
    w_col: columnNumber,
  };
}

/** The record of an API call, as page code reports it. Fields that it doesn't know stay. */
export function apiRecord(info: ApiCallReport): LogRecord {
  const { url, queryString, response, body, status, spent, ...others } = info;
  return {
    ...others,
    category: API,
    w_type: apiKinds.xhr,
    w_res: url,
    w_method: info.method,
    w_param: isObject(queryString) ? joinPairs(queryString) : queryString,
    w_body: isObject(body) ? jsonOf(body) : body,
    w_resp: response,
    w_rc: status,
    w_rt: spent ?? 0,
  };
}
