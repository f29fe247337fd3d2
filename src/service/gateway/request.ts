import { attempt } from "../../shared/guarded";
import { cookieDomain } from "./gateway-domain";
import { RESPONSE_TYPE } from "./results";
import { isWrite } from "./retries";
import { runSteps } from "./step-runner";
import { chooseChannel } from "./steps/channel";
import { chooseMethod } from "./steps/method";
import { send } from "./steps/send";
import { buildSignedUrl } from "./steps/signed-url";
import { obtainToken, tokenFromCookie, tokenFromPaymentApp, waitForCookies } from "./steps/token";
import { transmit } from "./transmit";
import { requestBreezel } from "./transports/container";
import { requestJSON } from "./transports/json";
import { requestJSONP } from "./transports/jsonp";
import { requestCoinvera } from "./transports/payment-app";
import type {
  ClientRequest,
  ClientState,
  ClientStep,
  GatewayClient,
  GatewayFailure,
  GatewayRequestOptions,
  GatewayRequestParams,
  Step,
  StepList,
} from "./types";

const crossDomainMaxAttempts = 4;

/** The class of one client's requests. Pages find its steps under the names of this table. */
export function requestClass(client: ClientState) {
  function Request(this: ClientRequest, params: GatewayRequestParams) {
    const { type } = withDefaults(params, { v: "*", data: {}, type: "get", dataType: "jsonp" });
    params.type = type.toLowerCase();
    if (typeof params.data === "object") params.data = JSON.stringify(params.data);
    this.client = client;
    this.id = Date.now() + String(++client.requestCount);
    this.params = params;
    this.middlewares = client.gatx.middlewares.slice();
    this.retries = {};
  }
  Request.prototype = Object.assign(Object.create(client), {
    use,
    request: start,
    __sequence: runAll,
    __processRequestMethod: chooseMethod,
    __processRequestType: chooseChannel,
    __processToken: obtainToken,
    __processRequestUrl: buildSignedUrl,
    __processUnitPrefix: passThrough,
    __processRequest: send,
    __waitWKWebViewCookie: waitForCookies,
    __getTokenFromCoinvera: tokenFromPaymentApp,
    __getTokenFromCookie: tokenFromCookie,
    __requestJSONP: requestJSONP,
    __requestJSON: requestJSON,
    __requestBreezel: requestBreezel,
    __requestCoinvera: requestCoinvera,
  });
  // TypeScript doesn't take a plain function for a constructor.
  return Request as unknown as GatewayClient["CLASS"];
}

/** One attempt. Steps of pages make further ones within it. */
async function runAll(this: ClientRequest, steps: StepList<ClientRequest>) {
  const { params, options, client } = this;
  this.attempt = ++client.attemptCount;
  this.isRepeated = false;
  try {
    await runSteps.call<ClientRequest, [typeof steps], Promise<void>>(this, steps);
  } catch (reason) {
    // It may have been carried out all the same: no step must take an earlier refusal for the response to this attempt.
    if (isWrite(params)) options.retJson = toFailure(reason ?? options.retJson);
    throw reason;
  }
}

function use(this: ClientRequest, step: Step) {
  if (!step) throw new Error("middleware is undefined");
  this.middlewares.push(step);
  return this;
}

/** Completes the caller's own object; the order of its keys becomes the order of the query. */
function withDefaults<Target extends object, Defaults extends object>(target: Target, defaults: Defaults) {
  const completed = target as Record<string, unknown>;
  for (const [key, value] of Object.entries(defaults))
    if (completed[key] === undefined) completed[key] = value;
  return target as Target & Defaults;
}

const passThrough: Step = (next) => next();

function start(this: ClientRequest, options: GatewayRequestOptions = {}) {
  const { params, client } = this;
  const { config, build, __firstProcessor: firstRequest } = client;
  this.options = withDefaults(options, config);
  if (!window.Promise) {
    const ERROR = build.errors.noPromise;
    window.lib = Object.assign(window.lib || {}, { gatx: { ERROR } });
    throw new Error(ERROR);
  }

  const gate: ClientStep = firstRequest ? (next) => firstRequest.then(next) : build.firstGate || passThrough;
  this.responded = Promise.resolve().then(() => transmit(this, [gate, this.__processRequestMethod]));
  const running = this.responded
    .then(() => deliverResponse(options))
    .catch((reason) => deliverFailure(this, reason));

  try {
    this.__processRequestType();
  } catch (error) {
    // The caller gets the exception instead of the promise, so nobody could handle its rejection.
    running.catch(() => {});
    throw error;
  }
  // The page's first H5 request brings the token cookie that all later ones are signed with.
  if (options.H5Request) {
    client.__firstProcessor ??= new Promise((resolve) => {
      this.letOthersGo = resolve;
      running.then(resolve, resolve);
    });
  }
  if (params.type === "post" || (params.type === "get" && params.dataType === "json")) {
    options.pageDomain ||= cookieDomain(location.hostname, build.nationalHosts, options.mainDomain);
    if (options.mainDomain !== options.pageDomain) {
      options.maxRetryTimes = crossDomainMaxAttempts;
      options.CDR = true;
    }
  }
  this.__requestProcessor = running;
  return running;
}

function deliverResponse({ retJson: response, successCallback }: GatewayRequestOptions) {
  if (response?.retType !== RESPONSE_TYPE.SUCCESS) throw response;
  if (!successCallback) return response;
  successCallback(response);
}

function deliverFailure({ params, options, client }: ClientRequest, reason: unknown) {
  if (reason instanceof Error) console.error(reason.stack);
  const failure = toFailure(reason ?? options.retJson);
  const { errorListener } = client.gatx;
  if (errorListener && client.build.hasPageHooks) {
    const { api, data, v } = params;
    attempt(() => errorListener({ api, data, v, retJson: failure }), console.error);
  }
  if (!options.failureCallback) throw failure;
  options.failureCallback(failure);
}

function toFailure(reason: unknown): GatewayFailure {
  const retJson = RESPONSE_TYPE.ERROR;
  if (reason instanceof Error) return { ret: [reason.message], stack: [reason.stack], retJson };
  if (typeof reason === "string") return { ret: [reason], retJson };
  // A response, or what a page's own middleware failed with: both reach the caller as they are.
  return reason as GatewayFailure;
}
