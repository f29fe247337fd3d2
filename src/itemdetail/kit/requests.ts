import jsonpFetch from "../../service/fetch/jsonp-fetch";
import { param } from "../../service/fetch/query-tool";
import { appendQuery } from "../../shared/urls/query";
import { closeGaps } from "../../shared/values/gaps";
import { asRecord, asString, isObject } from "../../shared/values/objects";
import type { Params } from "../model/sku-types";
import { track } from "./records";

/** The service, or the app that has sent the request, lost sight of it. */
const lostCodes = /TIMEOUT|HY_(FAILED|CLOSED|EXCEPTION)/;

/** Names this page to the gateway. */
export const mallTtid = "lumeriadetail";

export function gateway() {
  const client = window.lib?.gatx;
  if (!client) throw new Error("The page has no gateway client.");
  return client;
}

/** What a failed gateway request means for the buyer. */
export function readFailure(failure: unknown) {
  const { ret, retJson } = asRecord(failure);
  const result = asString(Array.isArray(ret) ? ret[0] : ret);
  return {
    result,
    needsLogin: /ERR_SID_INVALID|SESSION_EXPIRED/.test(result),
    /** Empty where the gateway gave none. */
    message: result.split("::").slice(1).join("::"),
    /** Nothing readable came back, or nothing in time: the gateway may have done what it was asked to. */
    isUnclear: retJson === -1 || (Array.isArray(ret) && !ret.length) || lostCodes.test(result),
  };
}

/**
 * An object from one of our services. The caller vouches for its type, or gives a test that a refusal doesn't pass. A
 * failure is tracked and gives undefined.
 */
export async function getJsonp<Data>(
  url: string,
  params: Params = {},
  timeoutMs?: number,
  isValid: (data: unknown) => boolean = isObject,
): Promise<Data | undefined> {
  const request = jsonpFetch(appendQuery(url, param(params)), { method: "jsonp", timeout: timeoutMs });
  const data: unknown = await request.then(
    (response) => response.json(),
    () => undefined,
  );
  if (!isValid(data)) {
    track("jsonp.err", "bat", { type: "error", msg: url });
    return undefined;
  }
  closeGaps(data);
  return data as Data;
}
