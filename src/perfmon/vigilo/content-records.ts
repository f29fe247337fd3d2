import { callsOf } from "../../shared/reporting/error-events";
import { plainPairs } from "../monitoring/collector-address";
import { API, JSERR, type LogRecord } from "../monitoring/log-record";

/** The record of an error object; nothing for any other value. */
export function errorRecord(error: any, extra?: LogRecord): LogRecord | undefined {
  if (!/(Error|Exception)]$/.test(Object.prototype.toString.call(error))) return undefined;
  return {
    ...extra,
    category: JSERR,
    w_msg: String(error),
    stack: callsOf(error),
    w_file: error.fileName || "",
    w_line: error.lineNumber,
    w_col: error.columnNumber,
  };
}

/** The record of an API call, as page code tells of it. */
export function apiRecord(info: LogRecord): LogRecord {
  const { url, queryString, response, body, status, spent, ...others } = info;
  return {
    ...others,
    category: API,
    w_type: 16,
    w_res: url,
    w_method: info.method,
    w_param: isObject(queryString) ? plainPairs(queryString) : queryString,
    w_body: isObject(body) ? JSON.stringify(body) : body,
    w_resp: response,
    w_rc: status,
    w_rt: spent ?? 0,
  };
}

const isObject = (value: unknown) => !!value && typeof value === "object";
