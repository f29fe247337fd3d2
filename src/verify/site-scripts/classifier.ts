// `sentrelSeed`: tells request clients whether a response is the anti-robot service's, and has that dealt with.
import { attempt } from "../../shared/guarded";
import { asRecord, isObject } from "../../shared/values/objects";
import { parseJson } from "../../shared/values/parse-json";
import { callHandler } from "./handler-loader";

interface Verdict {
  /** The caller may use the response. */
  valid: boolean;
  type: "" | "limit";
}

interface CheckResult {
  valid: boolean;
  /** The response if it is valid; `{ needResend: true }` once the visitor has passed. */
  data?: unknown;
}

const demandMarks = [["RGV587"], ["ASSIST_FLAG", "URL"], ["_FLAG_", "URL"]];

/** Takes a response as an object or as its text. */
export function validate(response: unknown): Verdict {
  const isText = typeof response === "string";
  // A client may have added what refers to itself. The service's own responses have a JSON form.
  const text = isText ? response : (attempt(() => JSON.stringify(response)) ?? "");
  const upperCase = text.toUpperCase();
  const isDemand = demandMarks.some((marks) => marks.every((mark) => upperCase.includes(mark)));
  if (!isDemand && text.includes("FAIL_SYS") && text.includes("LIMIT"))
    return { valid: false, type: "limit" };
  // A demand without a URL can't be met.
  const { url } = asRecord(isText ? parseJson(response) : response);
  return { valid: !isDemand || !url, type: "" };
}

/** The result goes to the callback or, without one, to a promise, which rejects when the visitor fails. */
export function check(response: unknown, url = "", callback?: (result: CheckResult) => void) {
  if (isObject(response) && !response.url && asRecord(response.data).url) {
    response.url = asRecord(response.data).url;
  }
  const validated = validate(response);
  const handlerProps = (onPass: (result: CheckResult) => void, onFail: (result: CheckResult) => void) => ({
    result: response,
    validated,
    config: {
      url,
      done: () => onPass({ valid: false, data: { needResend: true } }),
      fail: () => onFail({ valid: false }),
    },
  });

  if (!callback) {
    return new Promise<CheckResult>((resolve, reject) => {
      if (validated.valid) resolve({ valid: true });
      else callHandler("Seed", handlerProps(resolve, reject));
    });
  }
  if (validated.valid) callback({ valid: true, data: response });
  else callHandler("Seed", { url, ...handlerProps(callback, callback) });
  return undefined;
}

declare global {
  interface Window {
    sentrelSeed?: { version: string; validate: typeof validate; check: typeof check };
  }
}
