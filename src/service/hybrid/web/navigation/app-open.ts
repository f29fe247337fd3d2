/*
 * Opens another app by its URL and judges from the page's own timing whether the visitor left.
 * `open` refuses an unsafe URL, starts the detection and then follows the URL as an Android
 * intent, a clicked link or a hidden frame. The callback learns the outcome only when the
 * detection ends.
 */
import type { AppOpenOptions, Hybrid, HybridCallback } from "../../../../platform/contracts/hybrid";
import { isSafeUrl } from "../../../../shared/urls/safe-url";
import { compareVersions } from "../../../../shared/values/versions";
import { errorCodes } from "../../error-codes";
import { respond, toOptions } from "../calls";

/**
 * A visible page normally gets frames far more often than this, so a longer gap counts as leaving.
 */
const defaultMaxFrameGapMs = 300;
const iosTimeoutMs = 4000;
const otherTimeoutMs = 3000;
/** A timer that is later than this was suspended with its page. */
const maxTimerDelayMs = 500;

export function appOpen(orvq: Hybrid) {
  const { os, browser } = orvq.env;
  let frame: HTMLIFrameElement | undefined;

  // These browsers ignore an app's scheme in a frame.
  const needsIntent =
    os.isAndroid &&
    ((browser.isChrome && !browser.isWebview) ||
      (/samsung/i.test(orvq.ua) &&
        compareVersions(os.version, "4.3") >= 0 &&
        compareVersions(os.version, "4.5") < 0));
  const needsLink = browser.isSafari && compareVersions(os.version, "9") >= 0;

  function openUrl(url: string, { pkg, useIntent, useWindowOpen }: Partial<AppOpenOptions>) {
    if (useIntent || needsIntent) {
      const [scheme = ""] = url.split(":");
      const target = pkg ? `package=${pkg};` : "";
      const intent = `intent:${url.slice(scheme.length + 1)}#Intent;scheme=${scheme};${target}end`;
      if (useWindowOpen) window.open(intent);
      else location.href = intent;
    } else if (needsLink) {
      const link = appendHidden(document.createElement("a"));
      link.href = url;
      link.click();
      link.remove();
    } else {
      // The frame outlives the call, so later calls reuse it instead of adding more.
      frame ||= Object.assign(appendHidden(document.createElement("iframe")), {
        id: `callapp_iframe_${Date.now()}`,
      });
      frame.src = url;
    }
  }

  return {
    app: {
      open(target: string | AppOpenOptions, callback?: HybridCallback) {
        const options = toOptions(target, (url) => ({ url }));
        const {
          url,
          rafTimeout = defaultMaxFrameGapMs,
          timeout = orvq.isIOS ? iosTimeoutMs : otherTimeoutMs,
        } = options;
        const finish = (hasLeft: boolean) =>
          respond(callback, { errorCode: hasLeft ? errorCodes.none : errorCodes.failed });
        // Comes before every way of opening, so a refused URL fails at once and touches nothing.
        if (!isSafeUrl(url)) return finish(false);
        // Started before the URL is opened, since opening it may suspend the page.
        detectLeaving(rafTimeout, timeout, finish);
        openUrl(url, options);
      },
    },
  };
}

function appendHidden<Kind extends HTMLElement>(element: Kind) {
  element.style.cssText = "border:0;width:0;height:0;position:absolute";
  return document.body.appendChild(element);
}

/** A page that the visitor has left gets no frames, and its timers are late. */
function detectLeaving(maxFrameGapMs: number, timeoutMs: number, onDone: (hasLeft: boolean) => void) {
  const start = Date.now();
  if (!window.requestAnimationFrame) {
    // With a timeout of 3000 ms, a timer that fires after 3400 ms means the visitor stayed, one
    // after 3600 ms that they left.
    setTimeout(() => onDone(Date.now() - start > timeoutMs + maxTimerDelayMs), timeoutMs);
    return;
  }
  let lastFrame = start;
  const check = () => {
    const now = Date.now();
    const hasLeft = now - lastFrame > maxFrameGapMs;
    // The gap is judged before the timeout, so a visitor who returns after the timeout still
    // counts as having left. No frame is requested after this return, so `onDone` runs once.
    if (hasLeft || now - start >= timeoutMs) return onDone(hasLeft);
    lastFrame = now;
    requestAnimationFrame(check);
  };
  requestAnimationFrame(check);
}
