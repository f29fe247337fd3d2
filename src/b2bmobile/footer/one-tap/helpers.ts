import { delay } from "../../../shared/async/with-timeout";
import { element } from "../../../shared/markup";
import { sessionStore } from "../../../shared/storage";
import { getSpmString, recordLog } from "../../common/log";
import { joinQuery } from "../../common/pairs";
import { visitorInfo } from "../../common/visitor-info";

export type Provider = "google" | "facebook";

export interface OneTapConfig {
  /** The providers to offer. Default: both. */
  needThirdType?: string[];
  /** The failure codes for which a window opens to finish the sign-in. */
  needRedirect?: string[];
  umidToken?: string;
  /** False: what Google's finishing window reports is not validated. */
  _needValidateSt?: boolean;
}

export const popupId = "one-tap-login";
export const loginLogKey = "/sc.mobile.login";
/** How long a provider's script may hold the popup queue up. */
export const readyTimeoutMs = 10_000;
export const requestTimeoutMs = 15_000;

const maskId = "one-tap-loading-mask";
const toastId = "one-tap-toast";
const shownKey = "oneTapPopupShown";
const toastDurationMs = 2000;
const readyCheckIntervalMs = 500;

let toastTimer: number | undefined;

export const checkIsLogin = () => visitorInfo.getIsLoggedIn();

export function handlerDot(action: string, provider: Provider, extra?: unknown) {
  const pairs = {
    action,
    module: `onetap-${provider}`,
    extra: JSON.stringify(extra) ?? "",
    pageid: window.ruverov_pageid,
    spm: getSpmString(),
  };
  recordLog(loginLogKey, "CLK", joinQuery(pairs), "GET");
}

/** Lets the popup queue move on. */
export const endTurn = () => window.PopupManager?.hide(popupId);

export const wasPromptShown = () => sessionStore.get(shownKey) !== undefined;

export const markPromptShown = () => sessionStore.set(shownKey, "true");

export type Readiness = "loading" | "ready" | "failed";

/** False when the provider's script has failed, or takes too long. */
export async function waitUntilReady(readiness: () => Readiness) {
  for (let waitedMs = 0; waitedMs < readyTimeoutMs; waitedMs += readyCheckIntervalMs) {
    await delay(readyCheckIntervalMs);
    if (readiness() !== "loading") break;
  }
  return readiness() === "ready";
}

export const createOverlays = () => [
  element("div", { id: maskId, class: maskId }, element("div", { class: "one-tap-loading-icon" })),
  element("div", { id: toastId, class: toastId, role: "status" }),
];

export const setLoading = (isLoading: boolean) =>
  document.getElementById(maskId)?.classList.toggle("show", isLoading);

export function toast(text: "Success" | "System error") {
  const area = document.getElementById(toastId);
  if (!area) return;
  area.textContent = text;
  area.classList.add("show");
  clearTimeout(toastTimer);
  toastTimer = window.setTimeout(() => area.classList.remove("show"), toastDurationMs);
}
