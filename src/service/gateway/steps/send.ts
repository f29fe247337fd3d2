import { writeCookie } from "../../../shared/cookies";
import { isPlainObject } from "../../../shared/values/objects";
import { paymentApp } from "../apps";
import { hasCode, RESPONSE_TYPE, successCode } from "../results";
import type { ClientRequest, ClientStep, GatewayResponse, Transport } from "../types";
import { crossDomainCookie } from "./token";

/** The last step: sends over the chosen channel and classifies the response. */
export const send: ClientStep = function (next, fail) {
  const { H5Request, BreezelRequest, getJSONP, getOriginalJSONP, getJSON, postJSON } = this.options;
  let transport: Transport | undefined;
  if (H5Request === true && (getJSONP || getOriginalJSONP)) transport = this.__requestJSONP;
  else if (H5Request === true && (getJSON || postJSON)) transport = this.__requestJSON;
  else if (BreezelRequest === true) {
    transport = paymentApp(this.client) ? this.__requestCoinvera : this.__requestBreezel;
  }
  // Callers know the code with this spelling.
  if (!transport) throw new Error("UNEXCEPT_REQUEST::错误的请求类型");
  return transport
    .call(this, fail)
    .then(next)
    .then(() => classify(this));
};

function classify(request: ClientRequest) {
  const { options, client } = request;
  const response = toResponse(options.results?.[0]);
  if (options.CDR && response.c) {
    const { pageDomain: domain, secure, sameSite } = options;
    writeCookie(
      crossDomainCookie,
      encodeCookie(String(response.c)),
      client.build.hasPageHooks ? { domain, secure, sameSite } : { domain },
    );
  }
  response.retType = hasCode(response, successCode) ? RESPONSE_TYPE.SUCCESS : RESPONSE_TYPE.ERROR;
  options.retJson = response;
  request.letOthersGo?.();
}

/** Whatever arrived, callers get an object with a `ret`. */
function toResponse(received: unknown): GatewayResponse {
  const fields = isPlainObject(received) ? received : {};
  const { ret } = fields;
  return Object.assign(fields, { ret: Array.isArray(ret) || typeof ret === "string" ? ret : [] });
}

/** URI-encodes a cookie's value, except for the punctuation that cookies may hold. */
const encodeCookie = (value: string) =>
  encodeURIComponent(value).replace(/%(2[346BF]|3[ACDEF]|40|5[BDE]|60|7[BCD])/g, decodeURIComponent);
