import { attempt } from "../../shared/guarded";
import { addScript } from "../../shared/network/script-element";
import { uaCollectorUrl } from "../../shared/settings/app-wake";

const cachePeriodMs = 100_000;
const defaultTimeoutMs = 10_000;
/** Until then, the page can't open the app. */
const collectorTimeoutMs = 3000;
const collectorRetryMs = 256;
const maxCollectorRetries = 8;

/** Fulfils when the script has run, and rejects when it can't be loaded or takes too long. */
export const loadOutsideScript = (url: string, timeoutMs = defaultTimeoutMs) =>
  addScript(`${url}?t=${Math.floor(Date.now() / cachePeriodMs)}`, {}, timeoutMs).loaded;

/** Risk control's fingerprint of the browser; empty until it is known. */
export const collectedUa = () => attempt(() => window.riskUA!.getUA()) || "";

/** Calls back when the fingerprint is there, or overdue. */
export function whenUaCollected(callback: () => void) {
  let retries = maxCollectorRetries;
  function poll() {
    if (collectedUa() || !retries--) callback();
    else setTimeout(poll, collectorRetryMs);
  }
  if (collectedUa()) callback();
  else loadOutsideScript(uaCollectorUrl, collectorTimeoutMs).then(poll, callback);
}
