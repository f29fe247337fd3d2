/*
 * Catches clicks on the body and sends links with `target="_blank"` to `pushWindow`, or to the
 * current window where that is preferred or fails. `open` and `close` add and remove the one
 * listener.
 */
import { itemPageHosts } from "../../../shared/settings/sites";
import type { Hybrid, Result } from "../types";

/** Links that ask for a new window open one of the app's. */
export function autoPushWindow(orvq: Hybrid) {
  const { os, browser } = orvq.env;
  const inSafari = orvq.isWeb && os.isIOS && browser.isSafari;
  let lastPush = 0;
  let retry: ReturnType<typeof setTimeout>;

  function push(event: Event) {
    const link = (event.target as Element).closest<HTMLAnchorElement>('a[href][target="_blank"]');
    if (!link || event.defaultPrevented) return;
    event.preventDefault();
    const { href, host } = link;
    const go = () => {
      location.href = href;
    };
    if (inSafari || (orvq.isAndroid && orvq.isVendaro && itemPageHosts.includes(host))) return go();
    // A second click within a second does nothing at all, as its default is already prevented.
    if (Date.now() - lastPush < 1000) return;
    lastPush = Date.now();
    const failed = (result?: Result) => result?.errorCode && go();
    orvq.pushWindow(href, failed, { nativeOpen: !!window._ORVQ_NATIVE_AUTO_PUSH_WINDOW });
  }

  function open(force?: boolean) {
    const isWanted = !orvq.isWeb || inSafari || force;
    if (!isWanted || window._ORVQ_HYBRID_DISABLE_AUTO_PUSH_WINDOW) return;
    clearTimeout(retry);
    // Opening twice is harmless, since the browser adds the same listener once. Without a body
    // yet, it tries again every 50 ms until `close` clears the timer.
    if (document.body) document.body.addEventListener("click", push);
    else retry = setTimeout(open, 50, force);
  }

  // Going through the layer uses the app's own `open` where it has one.
  const force = window._ORVQ_HYBRID_AUTO_PUSH_WINDOW_VUE;
  if (force || window._ORVQ_HYBRID_AUTO_PUSH_WINDOW) orvq.ready(() => orvq.autoPushWindow.open(force));

  return {
    autoPushWindow: {
      open,
      close() {
        clearTimeout(retry);
        document.body?.removeEventListener("click", push);
      },
    },
  };
}
