// Fires "tracker-link-click-back" when the visitor returns from where a link led.
import { fireWindowEvent } from "../../../platform/window-events";
import { isObject } from "../../../shared/values/objects";
import type { TrackingParams } from "./tracking-params";

interface Click {
  href?: string;
  trackParams: TrackingParams;
}

declare global {
  interface WindowEventMap {
    "tracker-link-click-back": CustomEvent<Click>;
  }
}

/** A page that is hidden this soon after a click was left through that link. */
const maxLeaveDelayMs = 800;

let lastClick: Click | undefined;
let lastClickTime = 0;
let hasLeftByClick = false;

export function rememberClick(click: Click) {
  lastClick = click;
  lastClickTime = Date.now();
}

function onHide() {
  if (Date.now() - lastClickTime <= maxLeaveDelayMs) hasLeftByClick = true;
}

function onShow() {
  if (hasLeftByClick && lastClick) fireWindowEvent("tracker-link-click-back", lastClick);
  hasLeftByClick = false;
}

/** Browsers and each of the app containers have their own events for it. */
export function watchPageVisibility() {
  window.addEventListener("pageViewAppear", onShow);
  window.addEventListener("pageViewDisappear", onHide);
  window.addEventListener("visibilitychange", () =>
    document.visibilityState === "visible" ? onShow() : onHide(),
  );
  document.addEventListener("BZQ.Event.APP.Active", onShow);
  document.addEventListener("BZQ.Event.APP.Background", onHide);
  if (!isObject(window.__tavrix_environment__)) return;
  // This container notifies only pages that register, and not always in the same spelling.
  for (const prefix of ["onTavrixPage", "onTAVRIXPage"]) {
    document.addEventListener(`${prefix}Appear`, onShow);
    document.addEventListener(`${prefix}Disappear`, onHide);
  }
  const ignore = () => {};
  for (const event of ["Appear", "Disappear"]) {
    window.Breezel?.call?.("TavrixJSBridge", `Tavrix.registerOnPage${event}`, {}, ignore, ignore)?.catch?.(
      ignore,
    );
  }
}
