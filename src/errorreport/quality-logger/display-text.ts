/*
 * Turns what callers log into text without writing it anywhere: one function words the message,
 * the other the details of a failed call, which the logger prefers on the console.
 */
import { finiteJson } from "../../shared/reporting/finite-json";
import { asRecord, isObject } from "../../shared/values/objects";
import { CATEGORY } from "./category";

export function describeMessage(message: unknown) {
  if (typeof message === "string") return message;
  if (message instanceof Error) return message.stack ?? String(message);
  // A value that is neither text nor an object ends as empty text, so 42 gives "".
  return (isObject(message) && finiteJson(message)) || "";
}

/** What the console shows of a failed API or gateway call; undefined for other sub-types. */
export function describeFailedCall(subType: string | undefined, extraData: unknown) {
  const { API, API_SUCCESS_FALSE, GATX } = CATEGORY.ERROR.SUBTYPE;
  const { apiUrl, reqParams, resData } = asRecord(extraData);
  if (subType === API || subType === API_SUCCESS_FALSE) {
    return `failed to call api [${apiUrl}] , params is: ${finiteJson(reqParams)}, response is: ${finiteJson(resData)}`;
  }
  if (subType !== GATX) return undefined;
  const { v, api, data } = asRecord(reqParams);
  // A missing response is written as an empty object here, unlike in the API text above.
  return `gatx error [version: ${v}] [api: ${api}], params is: ${finiteJson(data)}, response is: ${finiteJson(resData ?? {})}`;
}
