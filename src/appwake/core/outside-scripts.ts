import { attempt } from "../../shared/guarded";
import { addScript } from "../../shared/network/script-element";
import { uaCollectorUrl } from "../../shared/settings/app-wake";

const cachePeriodMs = 100_000;
const collectorRetryMs = 256;
const maxCollectorRetries = 8;

/** Fulfils when the script has run, however late, and rejects when it can't be loaded. */
export const loadOutsideScript = (url: string) =>
  addScript(`${url}?t=${Math.floor(Date.now() / cachePeriodMs)}`).loaded;

/** Risk control's fingerprint of the browser; empty until it is known. */
export const collectedUa = () => attempt(() => window.riskUA!.getUA()) || "";

/** Calls back when the fingerprint is there, or the script that takes it has run without giving one. */
export function whenUaCollected(callback: () => void) {
  let retries = maxCollectorRetries;
  function poll() {
    if (collectedUa() || !retries--) callback();
    else setTimeout(poll, collectorRetryMs);
  }
  if (collectedUa()) callback();
  else loadOutsideScript(uaCollectorUrl).then(poll, () => {});
}
