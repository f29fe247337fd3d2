import type { Report } from "../../errorreport/universal/send-report";
import { isPlainObject } from "../../shared/objects";
import { globalScope } from "../../shared/runtime";
import type { GatewayRequestParams, Received } from "../gateway/types";
import { toFailure } from "./failure";
import { fetchStoredCopy } from "./stored-copy";

/** What callers of a wrapper can set beside the options of the gateway client. */
export interface WrapperParams extends GatewayRequestParams {
  /** False: when the gateway fails, a stored copy of its answer will do. */
  preventFallback?: boolean;
  /** The keys of the data that tell stored copies apart; all of them by default. */
  requiredParams?: string[];
  /** The values of these keys are encoded in the copy's address. */
  encodeParam?: boolean;
  /** Nothing about this call is reported. */
  disableTracker?: boolean;
  miniAppID?: string;
}

/** How one of the wrappers calls the gateway. */
export interface Wrapper {
  /** One attempt, over whatever leads to the gateway here. */
  send(params: WrapperParams): Promise<any>;
  report(report: Report): unknown;
  /** Also reports how long each attempt took. */
  reportsTimes?: true;
  inMiniProgram: boolean;
}

/**
 * Calls the gateway and reports what goes wrong. Callers hear of the outcome by callback, by promise or both;
 * a failure always has the form of a gateway answer.
 */
export function callGateway(
  { send, report, reportsTimes, inMiniProgram }: Wrapper,
  params: WrapperParams,
  success?: Received,
  failure?: Received,
): Promise<any> {
  failure ??= success;
  if (params.preventFallback === undefined) params.preventFallback = true;
  const started = Date.now();
  const tell = (record: Omit<Report, "url">) => {
    if (!params.disableTracker) report({ url: reportAddress(params, inMiniProgram), ...record });
  };
  const tellTime = (isSuccess: boolean) => {
    if (!reportsTimes) return;
    const timing = Date.now() - started;
    tell({ success: `${isSuccess}`, timing, sampling: 100, message: "gatx调用", type: "gatx_perf" });
  };
  const accept = (answer: unknown) => {
    success?.(answer);
    return answer;
  };

  const outcome = send(params)
    .then((answer) => {
      tellTime(true);
      return accept(answer);
    })
    .catch(async (reason) => {
      const failed = toFailure(params, reason);
      const message = JSON.stringify(toFailure(params, withoutSecrets(reason)));
      const tellFailure = (code: string) => tell({ message, reverse1: code, type: "gatx" });
      tellTime(false);
      tellFailure("0012");
      const mayFallBack = String(params.ecode) !== "1" && !params.preventFallback && !inMiniProgram;
      const copy = mayFallBack && (await fetchStoredCopy(params, tellFailure));
      if (copy) return accept(copy);
      failure?.(failed);
      throw failed;
    });
  // Who has a callback may leave the promise alone.
  if (failure) outcome.catch(() => {});
  return outcome;
}

/** Answers of other sites' gateways carry the visitor's token. */
function withoutSecrets(reason: unknown) {
  return isPlainObject(reason) ? { ...reason, c: undefined, responseHeaders: undefined } : reason;
}

function reportAddress({ api, v, miniAppID }: WrapperParams, inMiniProgram: boolean) {
  const { hostname = "", pathname = "" } = globalScope.location ?? {};
  const place = inMiniProgram ? `UN_MINIAPP${miniAppID ? `/${miniAppID}` : ""}` : hostname + pathname;
  return `//lianzo/error/${place}/${api}/${v}`;
}
