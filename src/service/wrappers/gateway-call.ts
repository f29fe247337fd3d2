import type { Report } from "../../errorreport/api";
import type { Departure } from "../../shared/departure";
import { attempt, guarded } from "../../shared/guarded";
import { globalScope } from "../../shared/runtime";
import { isPlainObject } from "../../shared/values/objects";
import type { FailureCallback, GatewayFailure } from "../gateway/types";
import { toFailure } from "./common-failure";
import { fetchFallback } from "./fallback-file";
import type { WrapperCallback, WrapperParams, WrapperResponse } from "./types";

/** What sets one wrapper apart from the others. */
export interface Wrapper {
  /** One attempt, over whatever leads to the gateway here. */
  send(params: WrapperParams): Promise<unknown>;
  report(report: Report): unknown;
  /** Also reports how long each attempt took. */
  reportsTiming?: true;
  inMiniProgram: boolean;
  /** In a page: what gets no response while the page is being left has not failed. */
  departure?: Departure;
}

const gatewayFailedCode = "0012";
/** One timing report in so many is sent. */
const timingSampling = 100;

/**
 * Calls the gateway and reports what goes wrong. The outcome goes to a callback, if there is one, and then to the
 * promise; a failure always has the shape of a gateway response.
 *
 * A success callback that throws on the gateway's response makes the request fail, so that a fallback can stand
 * in. What callbacks throw after that reaches the page's error handling.
 */
export function callGateway<Data = unknown>(
  { send, report, reportsTiming, inMiniProgram, departure }: Wrapper,
  params: WrapperParams,
  onSuccess?: WrapperCallback<Data>,
  onFailure?: FailureCallback,
): Promise<WrapperResponse<Data>> {
  if (params.preventFallback === undefined) params.preventFallback = true;
  const startTime = Date.now();
  const track = (record: Omit<Report, "url">) => {
    if (!params.disableTracker) report({ url: reportUrl(params, inMiniProgram), ...record });
  };
  const trackTiming = (isSuccess: boolean) => {
    if (!reportsTiming) return;
    const timing = Date.now() - startTime;
    track({
      success: `${isSuccess}`,
      timing,
      sampling: timingSampling,
      message: "gatx调用",
      type: "gatx_perf",
    });
  };
  // The type of `data` is the caller's claim; nothing here can check it.
  const typed = (response: unknown) => response as WrapperResponse<Data>;
  const failureCallback =
    onFailure ?? (onSuccess && ((failure: GatewayFailure) => onSuccess(typed(failure))));

  const outcome = send(params)
    .then(typed)
    .then((response) => {
      trackTiming(true);
      try {
        onSuccess?.(response);
      } catch (error) {
        // The failure that it becomes has no stack.
        console.error(error);
        throw error;
      }
      return response;
    })
    .catch(async (reason) => {
      const failure = toFailure(params, reason);
      const message = attempt(() => JSON.stringify(toFailure(params, withoutSecrets(reason)))) ?? "";
      const isCancelled = failure !== reason && !!departure?.isUnderWay();
      const trackFailure = (code: string) => {
        if (!isCancelled) track({ message, reverse1: code, type: "gatx" });
      };
      if (!isCancelled) trackTiming(false);
      trackFailure(gatewayFailedCode);
      // Fallback files are the same for everyone, so they can't serve an API for signed-in visitors.
      const mayFallBack = String(params.ecode) !== "1" && !params.preventFallback && !inMiniProgram;
      const fallback = mayFallBack && (await fetchFallback(params, trackFailure));
      if (!fallback) {
        guarded(failureCallback, undefined, failure);
        throw failure;
      }
      guarded(onSuccess, undefined, fallback);
      return fallback;
    });
  // A caller with a callback may ignore the promise.
  if (failureCallback) outcome.catch(() => {});
  return outcome;
}

/** Responses in cross-domain mode carry the visitor's token. */
function withoutSecrets(reason: unknown) {
  return isPlainObject(reason) ? { ...reason, c: undefined, responseHeaders: undefined } : reason;
}

function reportUrl({ api, v, miniAppID }: WrapperParams, inMiniProgram: boolean) {
  const { hostname = "", pathname = "" } = globalScope.location ?? {};
  const place = inMiniProgram ? `UN_MINIAPP${miniAppID ? `/${miniAppID}` : ""}` : hostname + pathname;
  return `//lianzo/error/${place}/${api}/${v}`;
}
