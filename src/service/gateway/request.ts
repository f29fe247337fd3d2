import { chooseChannel } from "./channel";
import type { ClientState } from "./client";
import { cookieDomain } from "./gateway-domain";
import { send } from "./send";
import { signAddress } from "./signed-address";
import { runSteps } from "./step-runner";
import { obtainToken, tokenFromCookie, tokenFromPaymentApp, waitForCookies } from "./token";
import { transmit } from "./transmit";
import { requestBreezel } from "./transports/container";
import { requestJSON } from "./transports/json";
import { requestJSONP } from "./transports/jsonp";
import { requestCoinvera } from "./transports/payment-app";
import type { GatewayRequest, GatewayRequestOptions, GatewayRequestParams, Step } from "./types";

/** The class of one client's requests. Pages find its steps under the names of this table. */
export function requestClass(state: ClientState) {
  function Request(this: GatewayRequest, params: GatewayRequestParams) {
    fillIn(params, { v: "*", data: {}, type: "get", dataType: "jsonp" });
    params.type = params.type!.toLowerCase();
    if (typeof params.data === "object") params.data = JSON.stringify(params.data);
    this.id = Date.now() + String(++client.requests);
    this.params = params;
    this.middlewares = this.gatx.middlewares.slice();
    this.repeats = {};
  }
  const client: ClientState = Request.prototype;
  Object.assign(client, state, {
    client,
    use,
    request: start,
    __sequence: runSteps,
    __processRequestMethod: chooseMethod,
    __processRequestType: chooseChannel,
    __processToken: obtainToken,
    __processRequestUrl: signAddress,
    __processUnitPrefix: pass,
    __processRequest: send,
    __waitWKWebViewCookie: waitForCookies,
    __getTokenFromCoinvera: tokenFromPaymentApp,
    __getTokenFromCookie: tokenFromCookie,
    __requestJSONP: requestJSONP,
    __requestJSON: requestJSON,
    __requestBreezel: requestBreezel,
    __requestCoinvera: requestCoinvera,
  });
  return Request as unknown as new (
    params: GatewayRequestParams,
  ) => GatewayRequest;
}

function use(this: GatewayRequest, step: Step) {
  if (!step) throw new Error("middleware is undefined");
  this.middlewares.push(step);
  return this;
}

/** Gives an object the values that it lacks. */
function fillIn(target: Record<string, unknown>, values: object) {
  for (const [key, value] of Object.entries(values)) {
    if (target[key] === undefined) target[key] = value;
  }
}

const chooseMethod: Step = function (next) {
  const { params, options } = this;
  const { type, dataType } = params;
  if (type === "post") options.postJSON = true;
  else if (type === "get") {
    if (dataType === "jsonp") options.getJSONP = true;
    if (dataType === "originaljsonp") options.getOriginalJSONP = true;
    if (dataType === "json") options.getJSON = true;
  }
  next();
};

const pass: Step = (next) => next();

function start(this: GatewayRequest, options: GatewayRequestOptions = {}) {
  const { params, config, build, __firstProcessor: first } = this;
  fillIn(options, config);
  this.options = options;
  if (!window.Promise) {
    const ERROR = build.errors.noPromise;
    (window.lib as any).gatx = { ERROR };
    throw new Error(ERROR);
  }

  // The page's first request of its own brings the token cookie that all later ones are signed with.
  const gate: Step = first ? (next) => first.then(next, next) : build.firstGate || pass;
  const running = Promise.resolve()
    .then(() => transmit(this, gate, this.__processRequestMethod, this.__processRequestType))
    .then(() => succeed(options))
    .catch((reason) => fail(this, reason));

  try {
    this.__processRequestType();
  } catch (error) {
    // The caller hears of it here; nobody holds the promise.
    running.catch(() => {});
    throw error;
  }
  if (options.H5Request) this.client.__firstProcessor ??= running;
  if (params.type === "post" || (params.type === "get" && params.dataType === "json")) {
    options.pageDomain ||= cookieDomain(location.hostname, build.nationalHosts);
    if (options.mainDomain !== options.pageDomain) {
      options.maxRetryTimes = 4;
      options.CDR = true;
    }
  }
  this.__requestProcessor = running;
  return running;
}

function succeed({ retJson, successCallback }: GatewayRequestOptions) {
  if (retJson!.retType !== 0) throw retJson;
  if (!successCallback) return retJson;
  successCallback(retJson);
}

function fail({ params, options, gatx, build }: GatewayRequest, reason: unknown) {
  let failure = reason ?? options.retJson;
  if (reason instanceof Error) {
    console.error(reason.stack);
    failure = { ret: [reason.message], stack: [reason.stack], retJson: -1 };
  } else if (typeof reason === "string") failure = { ret: [reason], retJson: -1 };

  const { errorListener } = gatx;
  if (errorListener && build.hasPageHooks) {
    const { api, data, v } = params;
    try {
      errorListener({ api, data, v, retJson: failure });
    } catch (error) {
      console.error(error);
    }
  }
  if (!options.failureCallback) throw failure;
  options.failureCallback(failure);
}
