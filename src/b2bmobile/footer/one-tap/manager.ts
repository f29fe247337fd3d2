/*
 * Starts the offered sign-in providers and puts one shared entry for them in the popup queue.
 * Loading begins before the entry is queued, so the scripts can arrive while other popups have
 * their turn. When the turn comes, one provider is tried, with Facebook as the fallback if Google
 * reports no usable session.
 */
import { element } from "../../../shared/markup";
import { joinPairs } from "../../../shared/urls/query";
import { cookieCore } from "../../common/cookie-core";
import { recordLog } from "../../common/log";
import { facebookPrompt } from "./facebook";
import { type GoogleShowOptions, googlePrompt } from "./google";
import {
  checkIsLogin,
  createOverlays,
  endTurn,
  loginLogKey,
  type OneTapConfig,
  type Provider,
  popupId,
} from "./helpers";

class OneTapManager {
  private offersFacebook = false;
  private preferred: Provider = "google";

  /** Starts to load the providers' scripts. Returns the id under which the prompt is queued. */
  init(config: OneTapConfig) {
    const providers = config.needThirdType ?? ["facebook", "google"];
    // Reuses an element that the page already has under this id, so the id stays unique.
    const container =
      document.getElementById(popupId) ?? document.body.appendChild(element("div", { id: popupId }));
    this.offersFacebook = providers.includes("facebook");
    if (this.offersFacebook) facebookPrompt.init(config);
    if (providers.includes("google")) googlePrompt.init(config);
    container.append(...createOverlays());
    const cameFromSocialAd = cookieCore.get("uns_unc_f")?.includes("trfc_i=snscpm");
    // The ad cookie alone isn't enough: without Facebook on offer, Google stays preferred.
    if (cameFromSocialAd && this.offersFacebook) this.preferred = "facebook";
    return popupId;
  }

  show(options: GoogleShowOptions = {}, provider = this.preferred) {
    // Forced, so that an earlier prompt or a recent close doesn't block the fallback.
    const tryFacebook = () => this.offersFacebook && facebookPrompt.show({ force: true });
    // The visitor may have signed in while the entry waited, and the queue would stall if the turn
    // weren't ended.
    if (checkIsLogin()) endTurn();
    else if (provider === "facebook") facebookPrompt.show();
    else googlePrompt.show({ ...options, onError: options.onError ?? tryFacebook });
  }
}

function recordStep(action: string) {
  const pairs = { action, module: "onetap-google", extra: "", pageid: window.ruverov_pageid };
  recordLog(loginLogKey, "EXP", joinPairs(pairs), "GET");
}

export function startOneTap() {
  recordStep("initOneTapLogin");
  const { needRedirect, needThirdType } = window.__oneTapLoginConfig ?? {};
  const manager = new OneTapManager();
  const id = manager.init({ needRedirect, needThirdType });
  window.PopupManager?.show({
    id,
    priority: 0,
    show() {
      recordStep("showOneTapLogin");
      manager.show();
    },
  });
}
