import { delay } from "../../../shared/async/with-timeout";
import { eraseCookie, readCookie } from "../../../shared/cookies";
import { asRecord, asString } from "../../../shared/values/objects";
import { paymentApp } from "../apps";
import { RESPONSE_TYPE, tokenRefused } from "../results";
import { isRefused } from "../retries";
import { retryWith } from "../transmit";
import type { ClientRequest, ClientStep, Step } from "../types";

const tokenCookie = "_m_h5_tk";
export const crossDomainCookie = "_m_h5_c";

const defaultMaxAttempts = 5;
/** How long others wait for the request that brings the token. One from an earlier page may still be good. */
const maxWaitMs = 3000;
const maxWaitWithTokenMs = 500;

/** Finds the token for this attempt; when the gateway refuses it, retries with the new one that came along. */
export const obtainToken: ClientStep = function (next) {
  const { options, letOthersGo } = this;
  options.token = undefined;
  if (options.BreezelRequest === true) {
    next();
    return;
  }
  return this.__getTokenFromCoinvera()
    .then(() => this.__getTokenFromCookie())
    .then(() => {
      if (letOthersGo) setTimeout(letOthersGo, options.token ? maxWaitWithTokenMs : maxWaitMs);
      return next();
    })
    .then(() => renewToken(this));
};

/** Pages of an offline package can't see the gateway's cookies; the payment app lends them its token. */
export function tokenFromPaymentApp(this: ClientRequest) {
  const lent = new Promise<void>((resolve) => {
    const { options } = this;
    const bridge = window.CoinveraJSBridge;
    const isOffline = !/^https?:/.test(location.protocol);
    if (!options.useCoinveraJSBridge || !isOffline || !paymentApp(this.client) || !bridge?.call)
      return resolve();
    bridge.call("getGatxToken", {}, (response) => {
      const token = asString(asRecord(response).token);
      if (token) options.token = token;
      resolve();
    });
  });
  return Promise.race([lent, delay(maxWaitMs)]).catch(() => {});
}

export function tokenFromCookie(this: ClientRequest) {
  const { options } = this;
  const token = (options.CDR && readCookie(crossDomainCookie)) || options.token || readCookie(tokenCookie);
  // The cookies hold "<token>_<time>".
  options.token = token?.split("_")[0];
  return Promise.resolve();
}

function renewToken(request: ClientRequest) {
  const { options, client } = request;
  const { pageDomain, mainDomain, subDomain } = options;
  const response = options.retJson!;
  const takesTurns = options.syncCookieMode && client.build.hasPageHooks;
  const cookie = readCookie(tokenCookie);
  // Another request's response, even one in another tab, can replace the token after this one has been signed.
  const isReplaced = cookie && !cookie.startsWith(`${options.token}_`);
  const isBadSignature = (options.CDR || takesTurns || isReplaced) && isRefused(response, /ILLEGAL_ACCESS/);
  if (!isBadSignature && !isRefused(response, tokenRefused)) return;

  return retryWith(request, async () => {
    options.failTimes = (options.failTimes || 0) + 1;
    if (options.H5Request === true && options.failTimes < (options.maxRetryTimes || defaultMaxAttempts))
      return [takesTurns ? takeTurn(request) : [], request.__waitWKWebViewCookie];

    if (pageDomain) eraseCookie(crossDomainCookie, { domain: pageDomain });
    for (const name of [tokenCookie, "_m_h5_tk_enc"]) {
      eraseCookie(name, { domain: mainDomain });
      eraseCookie(name, { domain: `${subDomain}.${mainDomain}` });
    }
    response.retType = RESPONSE_TYPE.TOKEN_EXPIRED;
    return undefined;
  });
}

/** The first request that needs a new token fetches it; the others get a step that waits until it has ended. */
function takeTurn({ id, client, __requestProcessor }: ClientRequest): Step[] {
  if (!client.__cookieProcessor) {
    client.__cookieProcessor = __requestProcessor;
    client.__cookieProcessorId = id;
  }
  if (client.__cookieProcessorId === id) return [];
  const renewal = client.__cookieProcessor;
  const waitForRenewal: Step = (next) => {
    const proceed = () => {
      if (client.__cookieProcessor === renewal)
        client.__cookieProcessor = client.__cookieProcessorId = undefined;
      next();
    };
    Promise.race([renewal, delay(maxWaitMs)]).then(proceed, proceed);
  };
  return [waitForRenewal];
}

/** An iOS web view hands cookies to the page with a delay; the page's own function knows when they are there. */
export const waitForCookies: Step = function (next) {
  const { waitWKWebViewCookieFn: wait, H5Request } = this.options;
  if (wait && H5Request && window.webkit?.messageHandlers) wait(next);
  else next();
};

declare global {
  interface Window {
    /** In the web views of iOS apps. */
    webkit?: { messageHandlers?: Record<string, { postMessage(message: unknown): void } | undefined> };
  }
}
