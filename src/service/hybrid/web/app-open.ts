/*
 * Opens an app by its address and reports whether the visitor left the page. `open` starts the
 * watch, then `openAddress` picks an intent, a link or a hidden frame to suit the browser. No
 * browser event tells the outcome; it is inferred from gaps in time.
 */
import { compareVersions } from "../../../shared/versions";
import type { Callback, Hybrid } from "../types";
import { answer, optionsOf } from "./answer";

interface OpenOptions {
  url: string;
  /** The Android app's package name. */
  pkg?: string;
  useIntent?: boolean;
  /**
   * Matters only where an intent is used.
   */
  useWindowOpen?: boolean;
  /** A pause between two frames that is longer, in milliseconds, tells that the page was hidden. */
  rafTimeout?: number;
  /** Milliseconds after which the page has not been left. */
  timeout?: number;
}

export function appOpen(orvq: Hybrid) {
  const { os, browser } = orvq.env;
  let frame: HTMLIFrameElement | undefined;

  // Chrome outside of a webview, and Samsung devices from Android 4.3 up to but not including 4.5.
  const isIntentBrowser =
    os.isAndroid &&
    ((browser.isChrome && !browser.isWebview) ||
      (/samsung/i.test(orvq.ua) &&
        compareVersions(os.version, "4.3") >= 0 &&
        compareVersions(os.version, "4.5") < 0));

  function openAddress({ url, pkg, useIntent, useWindowOpen }: OpenOptions) {
    if (useIntent || isIntentBrowser) {
      const scheme = url.split(":", 1)[0]!;
      const target = pkg ? `package=${pkg};` : "";
      const intent = `intent:${url.slice(scheme.length + 1)}#Intent;scheme=${scheme};${target}end`;
      if (useWindowOpen) window.open(intent);
      else location.href = intent;
    } else if (browser.isSafari && compareVersions(os.version, "9") >= 0) {
      const link = hide(document.createElement("a"));
      link.href = url;
      link.click();
      link.remove();
    } else {
      // One frame serves all later calls too, so its id keeps the time of the first.
      frame ||= Object.assign(hide(document.createElement("iframe")), { id: `callapp_iframe_${Date.now()}` });
      frame.src = url;
    }
  }

  return {
    app: {
      open(target: string | OpenOptions, callback?: Callback) {
        const options = optionsOf(target, "url");
        const { rafTimeout = 300, timeout = orvq.isIOS ? 4000 : 3000 } = options;
        // The watch starts before the address is opened, so that time lost to leaving counts.
        whenDecided(rafTimeout, timeout, (hasLeft) => answer(callback, { errorCode: hasLeft ? 0 : 3 }));
        openAddress(options);
      },
    },
  };
}

function hide<Kind extends HTMLElement>(element: Kind) {
  element.style.cssText = "border:0;width:0;height:0;position:absolute";
  return document.body.appendChild(element);
}

/** A page that the visitor has left gets no frames, and its timers are late. */
function whenDecided(rafTimeout: number, timeout: number, decide: (hasLeft: boolean) => void) {
  const start = Date.now();
  if (!window.requestAnimationFrame) {
    // With a timeout of 3000 the page counts as left if the timer comes after more than 3500 ms.
    setTimeout(() => decide(Date.now() - start > timeout + 500), timeout);
    return;
  }
  let last = start;
  const check = () => {
    const now = Date.now();
    // Frames 16 ms apart mean that the page is still seen; a gap of 2000 ms exceeds the default
    // 300. The gap is tested before the timeout, so a visitor who returns after ten seconds still
    // counts as having left.
    const hasLeft = now - last > rafTimeout;
    if (hasLeft || now - start >= timeout) return decide(hasLeft);
    last = now;
    requestAnimationFrame(check);
  };
  requestAnimationFrame(check);
}
