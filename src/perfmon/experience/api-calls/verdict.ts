import { isSuccessStatus } from "../../../shared/reporting/request-contents";
import { asRecord, isObject, type UnknownRecord } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";

export interface Verdict {
  success?: unknown;
  msg?: unknown;
  code?: unknown;
}

/** Which call a parser is asked about. `params` is its query, or the data of a gateway call. */
export interface CallContext {
  type: "fetch" | "xhr" | "gatx";
  params: unknown;
  url: string;
}

/** The setting `plugin_api`. */
export interface ApiOptions {
  /** Each member that it returns replaces that of the default verdict. */
  parseResponse?(response: unknown, status: unknown, context: CallContext): Verdict | undefined;
  disable_send_on_success?: unknown;
}

const maxMessageLength = 50;

/** Did a call succeed? Servers say so in many ways; `byCodes` decides where the response has no flag. */
export function judgeResponse(response: unknown, status: unknown, byCodes = hasSuccessCodes): Verdict {
  const hasArrived = status === undefined || isSuccessStatus(status);
  const body = typeof response === "string" ? parseJson(response) : response;
  if (!isObject(body)) return { success: hasArrived };
  const message = body.msg || body.message || body.errMsg || body.errorMessage || body.errorMsg;
  const flag = body.success ?? body.isSuccess ?? body.isOk ?? body.ok;
  return {
    success:
      hasArrived && (flag === undefined || flag === null ? byCodes(body) : flag === true || flag === "true"),
    msg: typeof message === "string" ? message.slice(0, maxMessageLength) : message,
    code: body.code,
  };
}

/** The first of `status` and `code` that is a number has to be 200. */
function hasSuccessCodes({ status, code }: UnknownRecord) {
  const numbers = [status, code].map((value) => Number(value ?? Number.NaN));
  return (numbers.find((value) => !Number.isNaN(value)) ?? 200) === 200;
}

/** The parser's members where it gave them, else the default ones. */
export function overrule(verdict: Verdict, parsed: unknown): Verdict {
  const { success = verdict.success, msg = verdict.msg, code = verdict.code } = asRecord(parsed);
  return { success, msg, code };
}
