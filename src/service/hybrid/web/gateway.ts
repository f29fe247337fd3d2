/*
 * Sends requests through the gateway client, which is loaded when first needed, and derives the
 * visitor's login state from one such request. Calls made before the client is there wait in
 * `queued`; when the load ends they are either sent again through `gatx` or answered with an
 * error. Results carry the `errorCode` on the response object itself.
 */
import gatewayRelease from "release:hybrid-gatx";
import promisesRelease from "release:hybrid-promises";
import type {
  Hybrid,
  HybridCallback,
  HybridGatewayParams,
  HybridResult,
} from "../../../platform/contracts/hybrid";
import { guarded } from "../../../shared/guarded";
import { assetsHost } from "../../../shared/settings/cdn";
import { pharmacyDomain } from "../../../shared/settings/sites";
import { isWithinDomain } from "../../../shared/urls/domains";
import { asRecord } from "../../../shared/values/objects";
import { errorCodes } from "../error-codes";
import { respond } from "./calls";

/**
 * A single combo request brings both files, the promises ahead of the client.
 */
const clientUrl = `//${assetsHost}/mvndq/??lib-promise/${promisesRelease}/polyfillB.js,lib-gatx/${gatewayRelease}/gatx.js`;
const loginCheckTimeoutMs = 5000;

export function gateway(orvq: Hybrid) {
  /** Calls that wait for the gateway client to load. */
  const queued: [params: HybridGatewayParams, callback?: HybridCallback][] = [];

  function gatx(params: HybridGatewayParams, callback?: HybridCallback) {
    const client = window.lib?.gatx;
    if (!client) {
      queued.push([params, callback]);
      // While a load is under way, further calls only join the queue.
      if (!orvq._isLoadingGatxJS) loadClient();
      return;
    }
    if (isWithinDomain(location.hostname, pharmacyDomain)) client.config.mainDomain = pharmacyDomain;
    // These win over the caller's members: `{ param: { x: 1 }, timer: 50 }` is sent with `data: {
    // x: 1 }` and `timeout: 50`. A `timeout` of 0 gives way to `timer`.
    const overrides = {
      timeout: params.timeout || params.timer,
      data: params.data || params.param,
      dataType: "jsonp",
      // The client would send it as a query parameter.
      param: undefined,
    };
    const finish = (response: HybridResult, errorCode: number) =>
      respond(callback, Object.assign(response, { errorCode }));
    // A `retType` of -1 stays -1; 0, a missing one or one that is no number becomes 6. The default
    // covers a client that fails without a response.
    const onFailure = (response: HybridResult = {}) =>
      finish(response, Number(response.retType) || errorCodes.gatewayFailed);
    const onSuccess = (raw: HybridResult) => {
      const response = params.isFormatString ? parseScalars(raw) : raw;
      // The client's success callback isn't enough: a response with another `retType` is treated
      // as a failure.
      if (response.retType === client.RESPONSE_TYPE.SUCCESS) finish(response, errorCodes.none);
      else onFailure(response);
    };
    // The new object leaves the caller's `params` unchanged.
    client.request(Object.assign({}, params, overrides), onSuccess, onFailure);
  }

  function loadClient() {
    orvq._isLoadingGatxJS = true;
    orvq._loadScripts([clientUrl], () => {
      orvq._isLoadingGatxJS = false;
      // The flag and the queue are reset before any callback runs. A callback that calls `gatx`
      // again after a failure thus starts a new load instead of waiting for one that has ended.
      const calls = queued.splice(0);
      const isLoaded = !!window.lib?.gatx;
      // Handlers of this event run before the waiting calls are sent.
      if (isLoaded) orvq.event.trigger("gatx:loaded");
      for (const [params, callback] of calls) {
        // `guarded` keeps one page's throwing callback from stopping the calls behind it.
        if (isLoaded) guarded(gatx, undefined, params, callback);
        else guarded(respond, undefined, callback, { errorCode: errorCodes.gatewayFailed });
      }
    });
  }

  return {
    gatx,
    isLogin(callback?: HybridCallback) {
      const request = {
        api: "gatx.user.getUserSimple",
        v: "1.0",
        ecode: "1",
        isSec: "0",
        timer: loginCheckTimeoutMs,
        sessionOption: "AutoLoginOnly",
      };
      // Taken from the layer at call time, so an app's own `gatx` or a wrapper around it is used.
      orvq.gatx(request, (result) => {
        const { errorCode, ret } = result;
        const data = asRecord(result.data);
        result.isLogin = !errorCode;
        result.nick = data.nick || "";
        // "unknow" is how callers expect it spelt.
        if (errorCode) result.errorMessage = String(ret || "") || String(data.ret || "") || "unknow";
        respond(callback, result);
      });
    },
  };
}

/** Turns members that arrived as strings into integers and booleans, where no digit is lost. */
function parseScalars(response: HybridResult): HybridResult {
  // It has to be a `function`, as `JSON.parse` passes the object or array that holds the value as
  // `this`. Strings directly in an array stay strings.
  return JSON.parse(JSON.stringify(response), function (this: unknown, _key, value: unknown) {
    if (typeof value !== "string" || Array.isArray(this)) return value;
    if (value === "true" || value === "false") return value === "true";
    const number = Number(value);
    // Only a text that reads back the same is converted: "12" becomes 12, but "1e3" would read
    // back as "1000" and stays.
    return Number.isSafeInteger(number) && String(number) === value ? number : value;
  });
}
