import type { BreezelBridge } from "../../../platform/hosts/breezel";
import { page } from "./page-globals";
import type { TrackingParams } from "./tracking-params";

interface Click {
  href?: string;
  trackParams: TrackingParams;
}

let clicked: Click | undefined;
let clickTime = 0;
let hasLeftByClick = false;

export function noteClick(click: Click) {
  clicked = click;
  clickTime = Date.now();
}

function leave() {
  if (Date.now() - clickTime <= 800) hasLeftByClick = true;
}

/** Tells the page that the visitor is back from where a link led. */
function comeBack() {
  if (hasLeftByClick) {
    window.dispatchEvent(new CustomEvent("tracker-link-click-back", { detail: clicked }));
  }
  hasLeftByClick = false;
}

function watch() {
  window.addEventListener("pageViewAppear", comeBack);
  window.addEventListener("pageViewDisappear", leave);
  window.addEventListener("visibilitychange", () =>
    document.visibilityState === "visible" ? comeBack() : leave(),
  );
  document.addEventListener("BZQ.Event.APP.Active", comeBack);
  document.addEventListener("BZQ.Event.APP.Background", leave);
  if (!page.__tavrix_environment__ || typeof page.__tavrix_environment__ !== "object") return;
  // This container reports only to those who ask, and not always in the same spelling.
  for (const name of ["onTavrixPage", "onTAVRIXPage"]) {
    document.addEventListener(`${name}Appear`, comeBack);
    document.addEventListener(`${name}Disappear`, leave);
  }
  const bridge: BreezelBridge | undefined = window.Breezel;
  const ignore = () => {};
  for (const event of ["Appear", "Disappear"]) {
    bridge?.call?.("TavrixJSBridge", `Tavrix.registerOnPage${event}`, {}, ignore, ignore)?.catch?.(ignore);
  }
}

if (typeof window !== "undefined") watch();
