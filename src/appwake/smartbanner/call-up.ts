import { navigate } from "../../shared/urls/safe-url";
import { showOverlay, showOverlayActions, showToast } from "./overlay";
import { homeUrl, record, state, targetUrlOf } from "./page-state";

interface CallUpOptions {
  targetUrl?: string;
  callType?: "scheme" | "universalLink";
  /** Names the calling control in records. */
  uiKey?: string;
  /** Where to go, or else what to say, when the app can't be offered here. */
  redirectUrl?: string;
  toastText?: string;
  // For the loader
  needTps?: boolean;
  tpsParams?: object;
  not2h5?: boolean;
  successCallback?(): void;
  failCallback?(): void;
}

const openTimeoutMs = 3000;

/** Opens the marketplace's app at a page. False when it gives up at once. */
export function callupVendaro(options: CallUpOptions = {}) {
  const { uiKey = "", redirectUrl = "", toastText = "该功能暂未开放，敬请期待...", failCallback } = options;
  const { banner, control, callUps } = state;
  record("click-callup.click", "CLK", uiKey);
  if (!banner || !control?.isShowOrigin) {
    if (redirectUrl) navigate(redirectUrl);
    else if (toastText) showToast(toastText);
    failCallback?.();
    return false;
  }

  const { callType = "scheme", needTps = false, tpsParams, not2h5 = true, targetUrl = homeUrl } = options;
  const leavesPage = callType === "universalLink" || needTps;
  if (!leavesPage) showOverlay();
  const callUp =
    callUps.get(uiKey) ?? banner.getInstance({ ...state.callUpConfig, callType, uiKey, needTps, tpsParams });
  callUps.set(uiKey, callUp);

  let hasOpened = false;
  let hasFailed = false;
  function fail() {
    if (hasFailed) return;
    hasFailed = true;
    // Also for a visitor who comes back from the app: the overlay must not stay without a way out.
    showOverlayActions();
    if (!hasOpened) failCallback?.();
  }
  setTimeout(fail, openTimeoutMs);
  callUp.redirect(true, {
    href: targetUrlOf(targetUrl),
    not2h5: not2h5 && !leavesPage,
    redirectUrl,
    callback(isOpen) {
      if (!isOpen) return fail();
      hasOpened = true;
      record("click-callup.success", "CLK", uiKey);
      options.successCallback?.();
    },
  });
  return undefined;
}
