/*
 * Listens for clicks on the body and takes over links that ask for a new window. A link is
 * followed in this window or handed to `orvq.pushWindow`, with this window as the fallback on an
 * error. `open` and `close` add and remove the listener, and a global flag makes setup call `open`
 * once the layer is ready.
 */
import type { Hybrid, HybridResult } from "../../../../platform/contracts/hybrid";
import { itemPageHosts } from "../../../../shared/settings/sites";
import { isSafeUrl } from "../../../../shared/urls/safe-url";

/** A double tap must not open two windows. */
const minPushIntervalMs = 1000;
const bodyRetryMs = 50;

/** Links with the target "_blank" open a window of the app. */
export function autoPushWindow(orvq: Hybrid) {
  const { os, browser } = orvq.env;
  const inSafari = orvq.isWeb && os.isIOS && browser.isSafari;
  let lastPush = 0;
  let retryTimer: ReturnType<typeof setTimeout>;

  function onClick(event: Event) {
    const link =
      event.target instanceof Element && event.target.closest<HTMLAnchorElement>('a[href][target="_blank"]');
    if (!link || event.defaultPrevented) return;
    // Prevented before the URL is checked, so that the browser doesn't follow an unsafe link
    // either.
    event.preventDefault();
    const { href, host } = link;
    if (!isSafeUrl(href)) return;
    const openHere = () => {
      location.href = href;
    };
    if (inSafari || (orvq.isAndroid && orvq.isVendaro && itemPageHosts.includes(host))) return openHere();
    // After a push at 0 ms, a click at 600 ms opens nothing and one at 1000 ms is pushed.
    if (Date.now() - lastPush < minPushIntervalMs) return;
    lastPush = Date.now();
    const onResult = (result?: HybridResult) => result?.errorCode && openHere();
    orvq.pushWindow(href, onResult, { nativeOpen: !!window._ORVQ_NATIVE_AUTO_PUSH_WINDOW });
  }

  function open(force?: boolean) {
    const isWanted = !orvq.isWeb || inSafari || force;
    if (!isWanted || window._ORVQ_HYBRID_DISABLE_AUTO_PUSH_WINDOW) return;
    clearTimeout(retryTimer);
    // Adding the same function twice has no effect, so repeated calls leave one listener.
    if (document.body) document.body.addEventListener("click", onClick);
    else retryTimer = setTimeout(open, bodyRetryMs, force);
  }

  const force = window._ORVQ_HYBRID_AUTO_PUSH_WINDOW_VUE;
  if (force || window._ORVQ_HYBRID_AUTO_PUSH_WINDOW) orvq.ready(() => orvq.autoPushWindow.open(force));

  return {
    autoPushWindow: {
      open,
      close() {
        // A pending retry would otherwise add the listener after closing.
        clearTimeout(retryTimer);
        document.body?.removeEventListener("click", onClick);
      },
    },
  };
}
