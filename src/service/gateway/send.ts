import { writeCookie } from "../../shared/cookies";
import { isPlainObject } from "../../shared/objects";
import { paymentApp } from "./apps";
import { crossDomainCookie } from "./token";
import type { GatewayRequest, GatewayResponse, Step, Transport } from "./types";

/** The last step: sends over the chosen channel and gives the answer its class. */
export const send: Step = function (next, fail) {
  const { H5Request, BreezelRequest, getJSONP, getOriginalJSONP, getJSON, postJSON } = this.options;
  let transport: Transport | undefined;
  if (H5Request === true && (getJSONP || getOriginalJSONP)) transport = this.__requestJSONP;
  else if (H5Request === true && (getJSON || postJSON)) transport = this.__requestJSON;
  else if (BreezelRequest === true) {
    transport = paymentApp(this) ? this.__requestCoinvera : this.__requestBreezel;
  }
  if (!transport) throw new Error("UNEXCEPT_REQUEST::错误的请求类型");
  return transport
    .call(this, fail)
    .then(next)
    .then(() => classify(this));
};

function classify({ options, build }: GatewayRequest) {
  const [received] = options.results!;
  // Whatever arrived, the caller gets the stated form.
  const answer = (isPlainObject(received) ? received : {}) as GatewayResponse;
  const { ret, c } = answer;
  if (!Array.isArray(ret) && typeof ret !== "string") answer.ret = [];
  if (options.CDR && c) {
    const { pageDomain: domain, secure, sameSite } = options;
    writeCookie(
      crossDomainCookie,
      encodeCookie(c),
      build.hasPageHooks ? { domain, secure, sameSite } : { domain },
    );
  }
  answer.retType = String(answer.ret).includes("SUCCESS") ? 0 : -1;
  options.retJson = answer;
}

/** URI-encodes a cookie's value, but leaves the marks that cookies may hold. */
const encodeCookie = (value: string) =>
  encodeURIComponent(value).replace(/%(2[346BF]|3[ACDEF]|40|5[BDE]|60|7[BCD])/g, decodeURIComponent);
