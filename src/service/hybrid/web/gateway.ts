import { assetsHost } from "../../../shared/settings/cdn";
import { pharmacyDomain } from "../../../shared/settings/sites";
import type { Callback, Hybrid, Result } from "../types";
import { answer } from "./answer";

const clientAddress = `//${assetsHost}/mvndq/??lib-promise/3.1.1/polyfillB.js,lib-gatx/2.4.2/gatx.js`;

export function gateway(orvq: Hybrid) {
  let waiting: [params: any, callback?: Callback][] = [];

  function gatx(params: any, callback?: Callback) {
    const client = window.lib?.gatx;
    if (!client) {
      waiting.push([params, callback]);
      if (!orvq._isLoadingGatxJS) loadClient();
      return;
    }
    if (`.${location.hostname}`.endsWith(`.${pharmacyDomain}`)) client.config.mainDomain = pharmacyDomain;
    const request = {
      timeout: params.timeout || params.timer,
      data: params.data || params.param,
      dataType: "jsonp",
      param: undefined,
    };
    const tell = (result: Result, errorCode: number) =>
      answer(callback, Object.assign(result, { errorCode }));
    const fail = (result: Result = {}) => tell(result, Number(result.retType) || 6);
    const succeed = (result: Result) => {
      const formed = params.isFormatString ? formatTexts(result) : result;
      if (formed.retType === client.RESPONSE_TYPE.SUCCESS) tell(formed, 0);
      else fail(formed);
    };
    client.request(Object.assign({}, params, request), succeed, fail);
  }

  function loadClient() {
    orvq._isLoadingGatxJS = true;
    orvq._loadScripts([clientAddress], () => {
      orvq._isLoadingGatxJS = false;
      const calls = waiting;
      waiting = [];
      const isThere = !!window.lib?.gatx;
      if (isThere) orvq.event.trigger("gatx:loaded");
      for (const [params, callback] of calls) {
        if (isThere) gatx(params, callback);
        else answer(callback, { errorCode: 6 });
      }
    });
  }

  return {
    gatx,
    isLogin(callback: Callback) {
      const request = {
        api: "gatx.user.getUserSimple",
        v: "1.0",
        ecode: "1",
        isSec: "0",
        timer: 5000,
        sessionOption: "AutoLoginOnly",
      };
      orvq.gatx(request, (result: Result) => {
        const { errorCode, data, ret } = result;
        result.isLogin = !errorCode;
        result.nick = data?.nick || "";
        if (errorCode) result.errorMessage = String(ret || "") || String(data?.ret || "") || "unknow";
        answer(callback, result);
      });
    },
  };
}

/** Numbers and flags that came as texts, as far as no digit is lost. */
function formatTexts(result: Result) {
  return JSON.parse(JSON.stringify(result), function (this: unknown, _key, value) {
    if (typeof value !== "string" || Array.isArray(this)) return value;
    if (value === "true" || value === "false") return value === "true";
    const number = Number(value);
    return Number.isSafeInteger(number) && String(number) === value ? number : value;
  });
}
