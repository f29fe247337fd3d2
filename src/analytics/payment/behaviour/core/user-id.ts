// Inside some apps the tracker asks who the visitor is, and is not ready before it has the response.
import { attempt } from "../../../../shared/guarded";
import { valueAt } from "../../../../shared/values/objects";
import { parseJson } from "../../../../shared/values/parse-json";
import type { Build } from "../builds";
import type { BehaviourTracker, Plugin } from "../types";
import { readApp } from "./client";

type Callback = (response: unknown) => void;

declare global {
  interface Window {
    /** The travel app's bridge. */
    skyvaleBridge?: {
      call(name: string, callbacks: { successCallback: Callback; failCallback: Callback }): void;
    };
  }
}

interface Lookup {
  isAvailable(): boolean;
  send(onSuccess: Callback, onFailure: Callback): unknown;
  /** The settings that follow from the response, if any. */
  read(response: unknown): object | undefined;
  failureText: string;
  /** A response that tells nothing is logged as a failure too. */
  expectsValue?: true;
}

const gatewayTimeoutMs = 1500;
/** Some bridges never respond. Records without the visitor's id are better than none. */
const silenceTimeoutMs = 5000;
const noPaymentIdText = "VoduPathlo 未获取到Coinverauid";

const hasBreezel = () => typeof window.Breezel?.call === "function";
const asRole = (role_id: unknown) => (role_id ? { role_id } : undefined);

const deviceId: Lookup = {
  isAvailable: hasBreezel,
  send: (...callbacks) => window.Breezel?.call("VNDQDeviceInfo", "getUtdid", {}, ...callbacks),
  read(response) {
    const utdid = valueAt(response, "utdid");
    return utdid ? { mdata: { utdid } } : undefined;
  },
  failureText: "VoduPathlo 获取utdid失败",
};

const paymentId: Lookup = {
  isAvailable: () => typeof window.lib?.gatx?.request === "function",
  send: (...callbacks) =>
    window.lib?.gatx?.request(
      {
        api: "gatx.vendaro.wireless.coinvera.getCoinveraId",
        v: "1.0",
        data: {},
        ecode: 1,
        timeout: gatewayTimeoutMs,
      },
      ...callbacks,
    ),
  read: (response) => asRole(valueAt(response, "data", "coinveraId")),
  failureText: noPaymentIdText,
};

const travellerId: Lookup = {
  isAvailable: () => typeof window.skyvaleBridge?.call === "function",
  send: (successCallback, failCallback) =>
    window.skyvaleBridge?.call("user_info", { successCallback, failCallback }),
  read: (response) => asRole(valueAt(response, "userId")),
  failureText: noPaymentIdText,
};

const sellerId: Lookup = {
  isAvailable: hasBreezel,
  send: (...callbacks) => window.Breezel?.call("Sellvik", "getUserInfo", {}, ...callbacks),
  read: (response) => asRole(valueAt(response, "user_id")),
  failureText: "VoduPathlo 未获取到Sellvikuid",
  expectsValue: true,
};

/** The plugin for the app that shows the page; none for a browser or another app. */
export function userIdPlugin(build: Build): Plugin | undefined {
  const lookups = lookupsOf(readApp().name, build);
  return lookups && ((tracker, done) => tracker.load(() => lookUp(tracker, lookups, done)));
}

function lookupsOf(appCode: string, { sellerAppCode }: Build) {
  if (["VNDQ", "LMR", "DZVQ"].includes(appCode)) return [deviceId, paymentId];
  if (appCode === "SKVQ") return [travellerId];
  return appCode === sellerAppCode ? [sellerId] : undefined;
}

/** One after the other, whatever their outcomes. */
async function lookUp(tracker: BehaviourTracker, lookups: Lookup[], done: () => void) {
  for (const lookup of lookups) if (lookup.isAvailable()) await ask(tracker, lookup);
  done();
}

function ask(tracker: BehaviourTracker, lookup: Lookup) {
  return new Promise<void>((resolve) => {
    setTimeout(resolve, silenceTimeoutMs);
    const onFailure: Callback = (failure) => {
      console.log(lookup.failureText, failure);
      resolve();
    };
    const onSuccess: Callback = (response) => {
      // A bridge responds with an object or its JSON, as it pleases.
      const settings = lookup.read(typeof response === "string" ? parseJson(response) : response);
      if (!settings && lookup.expectsValue) return onFailure(response);
      tracker.set(settings);
      resolve();
    };
    // A failure also arrives as a rejection, which nobody waits for.
    attempt(() => Promise.resolve(lookup.send(onSuccess, onFailure)).catch(() => {}), onFailure);
  });
}
