import type { PageDocument } from "../../../pagedata/api";
import { callBridge } from "../../../shared/apps/call-bridge";
import { mallHomeHost } from "../../../shared/settings/sites";
import { navigate, safeUrl } from "../../../shared/urls/safe-url";

const bridgeTimeoutMs = 3000;

/** Where visitors of a page that has ended go instead; undefined while it is online. */
function offlineTarget({ pageInfo }: PageDocument, mayStay: boolean) {
  const { pageStatus, ignoreOfflineStatus, offlineUrl, $act } = pageInfo ?? {};
  if (pageStatus !== "over" || (mayStay && ignoreOfflineStatus === true)) return;
  if (location.href.includes("zvh_preview=offline") || window.__systemPreviewEnv === "maintain") return;
  return safeUrl(offlineUrl) || safeUrl($act?.offlineUrl) || `${location.protocol}//${mallHomeHost}/`;
}

/** `mayStay`: a page can ask to be shown although it has ended. */
export function redirectIfOffline(screen: PageDocument, mayStay: boolean) {
  const url = offlineTarget(screen, mayStay);
  if (!url) return;
  const replace = () => navigate(url, { replace: true });
  if (!screen.pageInfo?.popBeforeOpenOffline) return replace();
  // An app that opens the window closes this page.
  const timer = setTimeout(replace, bridgeTimeoutMs);
  const settle = () => clearTimeout(timer);
  callBridge("BZQNative", "openWindow", { url, popBeforeOpen: true }, settle, () => {
    settle();
    replace();
  });
}
