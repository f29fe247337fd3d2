/*
 * Routes a gateway request to H5 or to an app's bridge, then judges the answer. `chooseChannel`
 * must settle `options.H5Request` and `options.BreezelRequest` before it calls `next`, since the
 * later steps depend on them. Once those are done, `changeOver` reads `options.retJson` and either
 * keeps the answer, sends the request again or reshapes a bridge error. Both functions use
 * `config`, which outlives the request.
 */
import { parseJson } from "../../shared/parse-json";
import { developerDocsHost, videoSiteDomain } from "../../shared/settings/sites";
import { hasContainer, paymentApp } from "./apps";
import { mayRepeat } from "./repeats";
import { transmit } from "./transmit";
import type { GatewayRequest } from "./types";

const bridgeFailures = /PARAM_PARSE_ERROR|HY_(FAILED|NO_HANDLER|CLOSED|EXCEPTION|NO_PERMISSION)/;

/**
 * Decides between the page's own requests and an app's bridge. When the bridge turns out to be no use, the
 * whole page changes over to requests of its own, beginning with this one.
 */
export function chooseChannel(this: GatewayRequest, next?: () => Promise<void>) {
  const { params, options, config, build } = this;
  const app = paymentApp(this);
  // Only `true` in the settings overrides a request, so once the page has changed over, even a
  // request that insists on the bridge takes H5.
  if (config.H5Request === true) options.H5Request = true;
  if (config.BreezelRequest === true) options.BreezelRequest = true;

  if (options.H5Request === false && options.BreezelRequest === true) {
    if (app ? !window.CoinveraJSBridge : !hasContainer(this)) {
      throw new Error(
        app
          ? `COINVERA_NOT_READY::Coinvera通道未准备好，Coinvera请见 https://${developerDocsHost}/coinvera`
          : "BREEZEL_NOT_FOUND::缺少Breezel环境",
      );
    }
  } else if (options.H5Request === true) {
    options.BreezelRequest = false;
  } else if (options.H5Request === undefined && options.BreezelRequest === undefined) {
    const isFramed = window !== top;
    const canBridge = app
      ? window.CoinveraJSBridge && (!app.wish || params[app.wish]) && isRecord(params.data)
      : hasContainer(this);
    if (canBridge) options.BreezelRequest = true;
    if (!canBridge || (isFramed && (build.framedPages === "web" || (build.framedPages && !app)))) {
      options.H5Request = true;
    }
  }

  // A bridge choice stands only if the page and the app both belong to the video site, or neither
  // does.
  const isVideoSite = options.mainDomain === videoSiteDomain;
  if (/vidora/i.test(navigator.userAgent) !== isVideoSite) {
    options.BreezelRequest = false;
    options.H5Request = true;
  }
  return next?.().then(() => changeOver(this));
}

function changeOver(request: GatewayRequest) {
  const { params, options, config } = request;
  const answer = options.retJson!;
  const { error } = answer;
  const app = paymentApp(request);
  const isWeb = options.H5Request === true;
  const codes = String(answer.ret);
  // An answer stays as it is if it has codes, none of them a bridge failure, and the payment
  // bridge reported no `error`.
  if (codes && !bridgeFailures.test(codes) && !(app && !isWeb && error)) return;

  // With a payment app, error "12" passes as a number and leads to H5; "CLOSED" does not and is
  // reported below.
  if (!app || (error && (!Number.isNaN(Number(error)) || String(error).includes("FAIL_SYS_ACCESS_DENIED")))) {
    if (isWeb && !mayRepeat(request, "empty")) return;
    // Bridges can take an object, but H5 sends text.
    if (typeof params.data === "object") params.data = JSON.stringify(params.data);
    config.H5Request = true;
    return transmit(request, request.__processRequestType);
  }
  // Error "CLOSED" with message "x" becomes `ret: ["CLOSED::x"]`, so callers can read it like a
  // gateway response.
  if (error && !answer.api && !answer.v) {
    const { api, v } = params;
    Object.assign(answer, { api, v, ret: [`${error}::${answer.errorMessage}`], data: {} });
  }
}

/** The payment bridge takes business data as an object only. */
function isRecord(data: unknown) {
  // Text counts by what it parses to: `{"a":1}` qualifies, and so does an array, but `null` does
  // not.
  const value = typeof data === "string" ? parseJson(data) : data;
  return !!value && typeof value === "object";
}
