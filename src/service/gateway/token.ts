import { eraseCookie, readCookie } from "../../shared/cookies";
import { paymentApp } from "./apps";
import { transmit } from "./transmit";
import type { GatewayRequest, Step } from "./types";

export const crossDomainCookie = "_m_h5_c";

/** Finds the token for this send; when the gateway refuses it, sends again with the new one that came along. */
export const obtainToken: Step = function (next) {
  const { options } = this;
  options.token = undefined;
  if (options.BreezelRequest === true) {
    next();
    return;
  }
  return this.__getTokenFromCoinvera()
    .then(() => this.__getTokenFromCookie())
    .then(next)
    .then(() => renewToken(this));
};

/** Pages of an offline package have no cookies of the gateway; the payment app lends them its token. */
export function tokenFromPaymentApp(this: GatewayRequest) {
  return new Promise<void>((done) => {
    const { options } = this;
    const bridge = window.CoinveraJSBridge;
    const isOffline = !/^https?:/.test(location.protocol);
    if (!options.useCoinveraJSBridge || !isOffline || !paymentApp(this) || !bridge?.call) return done();
    bridge.call("getGatxToken", {}, (answer) => {
      if (answer?.token) options.token = answer.token;
      done();
    });
  }).catch(() => {});
}

export function tokenFromCookie(this: GatewayRequest) {
  const { options } = this;
  const token = (options.CDR && readCookie(crossDomainCookie)) || options.token || readCookie("_m_h5_tk");
  options.token = token?.split("_")[0];
  return Promise.resolve();
}

function renewToken(request: GatewayRequest) {
  const { options, build } = request;
  const { pageDomain, mainDomain, subDomain } = options;
  const answer = options.retJson!;
  const inTurns = options.syncCookieMode && build.hasPageHooks;
  const codes = String(answer.ret);
  const isForged = (options.CDR || inTurns) && codes.includes("ILLEGAL_ACCESS");
  if (!isForged && !/TOKEN_(EMPTY|EXOIRED)/.test(codes)) return;

  options.failTimes = (options.failTimes || 0) + 1;
  if (options.H5Request === true && options.failTimes < (options.maxRetryTimes || 5)) {
    return transmit(request, inTurns ? takeTurn(request) : [], request.__waitWKWebViewCookie);
  }
  if (pageDomain) eraseCookie(crossDomainCookie, { domain: pageDomain });
  for (const name of ["_m_h5_tk", "_m_h5_tk_enc"]) {
    eraseCookie(name, { domain: mainDomain });
    eraseCookie(name, { domain: `${subDomain}.${mainDomain}` });
  }
  answer.retType = 1;
}

/** The first request that needs a new token fetches it; the others wait until that one has ended. */
function takeTurn({ id, client, __requestProcessor }: GatewayRequest): Step | [] {
  if (!client.__cookieProcessor) {
    client.__cookieProcessor = __requestProcessor;
    client.__cookieProcessorId = id;
  }
  if (client.__cookieProcessorId === id) return [];
  return (next) => {
    const go = () => {
      client.__cookieProcessor = client.__cookieProcessorId = undefined;
      next();
    };
    if (client.__cookieProcessor) client.__cookieProcessor.then(go, go);
    else next();
  };
}

/** An iOS web view hands cookies to the page with a delay; the page can tell when they are there. */
export const waitForCookies: Step = function (next) {
  const { waitWKWebViewCookieFn: wait, H5Request } = this.options;
  if (wait && H5Request && (window as any).webkit?.messageHandlers) wait(next);
  else next();
};
