import { afterEach, vi } from "vitest";
import type { HybridCallback, HybridResult } from "../../platform/contracts/hybrid";
import { installHybrid } from "./install";

const browser = "AppleWebKit/537.36 (KHTML, like Gecko) Chrome/120.0.0.0 Mobile Safari/537.36";
export const android = `Mozilla/5.0 (Linux; Android 13; Pixel 7) ${browser}`;
export const iPhone =
  "Mozilla/5.0 (iPhone; CPU iPhone OS 16_4 like Mac OS X) AppleWebKit/605.1.15 Version/16.4 Mobile/15E148 Safari/604.1";

/** The result of an operation that isn't there. */
export const missing = { errorCode: 1, errorMessage: "接口不存在" };

/** A new layer, as a page gets it in the given browser or app. */
export function openLayer(userAgent = android, existing?: object) {
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue(userAgent);
  Object.assign(window, { Orvq: existing });
  return installHybrid();
}

/** The same in an app whose bridge script is this code; calls wait until it has run. */
export function openInApp(bridge: string | undefined) {
  const script = bridge === undefined ? "/missing.js" : `data:text/javascript,${encodeURIComponent(bridge)}`;
  window._ORVQ_HYBRID_PLATFORM_CONFIG = { vendaro: { res: [script] } };
  return openLayer(`${android} OrvqApp(VNDQ/10.2.0) Breezel/8.5.0`);
}

/** What an operation calls back with. */
export const resultOf = (operation: (callback: HybridCallback) => void) =>
  new Promise<HybridResult>((resolve) => operation(resolve));

/** Where the page would have gone. It stays. */
export const visited: string[] = [];

window.navigation.addEventListener("navigate", (event) => {
  // A test that changes the page's URL itself may do so.
  if (event.navigationType === "replace" && event.destination.sameDocument) return;
  visited.push(event.destination.url);
  event.preventDefault();
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  visited.length = 0;
  window.lib = undefined;
  document.body.textContent = "";
  for (const name of Object.keys(window)) if (name.startsWith("_ORVQ")) Reflect.deleteProperty(window, name);
});
