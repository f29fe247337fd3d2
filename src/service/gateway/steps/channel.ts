import { developerDocsHost, videoSiteDomain } from "../../../shared/settings/sites";
import { isObject } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { hasContainer, paymentApp } from "../apps";
import { hasCode } from "../results";
import { isWrite, mayRetry } from "../retries";
import { retryWith } from "../transmit";
import type { ClientRequest } from "../types";

const bridgeFailures = /PARAM_PARSE_ERROR|HY_(FAILED|NO_HANDLER|CLOSED|EXCEPTION|NO_PERMISSION)/;
/** With these the bridge has sent nothing; after the others the gateway may have the request all the same. */
const bridgeRefusals = /PARAM_PARSE_ERROR|HY_NO_(HANDLER|PERMISSION)|ACCESS_DENIED/;

/**
 * Chooses between H5 (the page's own JSONP or XHR) and an app's bridge. When the bridge turns out to be of no
 * use, the whole page switches to H5, beginning with this request.
 */
export function chooseChannel(this: ClientRequest, next?: () => Promise<void>) {
  const { params, options, client } = this;
  const { config, build } = client;
  const app = paymentApp(client);
  if (config.H5Request === true) options.H5Request = true;
  if (config.BreezelRequest === true) options.BreezelRequest = true;

  if (options.H5Request === false && options.BreezelRequest === true) {
    if (app ? !window.CoinveraJSBridge : !hasContainer(client)) {
      throw new Error(
        app
          ? `COINVERA_NOT_READY::Coinvera通道未准备好，Coinvera请见 https://${developerDocsHost}/coinvera`
          : "BREEZEL_NOT_FOUND::缺少Breezel环境",
      );
    }
  } else if (options.H5Request === true) {
    options.BreezelRequest = false;
  } else if (options.H5Request === undefined && options.BreezelRequest === undefined) {
    const canBridge = app
      ? window.CoinveraJSBridge && (!app.optInParam || params[app.optInParam]) && holdsObject(params.data)
      : hasContainer(client);
    const framesUseH5 = build.framesUseH5 === "always" || (build.framesUseH5 === "inContainer" && !app);
    if (canBridge) options.BreezelRequest = true;
    if (!canBridge || (framesUseH5 && window !== top)) options.H5Request = true;
  }

  // The bridge of the video site's app serves that site's gateway only, and no other app's bridge serves it.
  const isVideoSite = options.mainDomain === videoSiteDomain;
  if (/vidora/i.test(navigator.userAgent) !== isVideoSite) {
    options.BreezelRequest = false;
    options.H5Request = true;
  }
  return next?.().then(() => leaveBridge(this));
}

function leaveBridge(request: ClientRequest) {
  const { params, options, client } = request;
  const response = options.retJson!;
  const { error } = response;
  const app = paymentApp(client);
  const isH5 = options.H5Request === true;
  const isEmpty = !String(response.ret);
  if (!isEmpty && !hasCode(response, bridgeFailures) && !(app && !isH5 && error)) return;

  if (!app || isPaymentBridgeFailure(error)) {
    client.config.H5Request = true;
    const isRefused = !isH5 && bridgeRefusals.test(`${response.ret}${error}`);
    if (isRefused || !isWrite(params)) {
      return retryWith(request, async () => (isH5 && !mayRetry(request, "emptyResponse") ? undefined : []));
    }
  } else if (error && !response.api && !response.v) {
    const { api, v } = params;
    Object.assign(response, { api, v, ret: [`${error}::${response.errorMessage}`], data: {} });
  }
}

/** The payment bridge numbers its own errors; those of the API have names. */
const isPaymentBridgeFailure = (error: unknown) =>
  !!error && (!Number.isNaN(Number(error)) || String(error).includes("FAIL_SYS_ACCESS_DENIED"));

/** The payment bridge takes a request's data as an object only. */
const holdsObject = (data: unknown) => isObject(typeof data === "string" ? parseJson(data) : data);
