import { attempt } from "../../shared/guarded";
import { addScript } from "../../shared/network/script-element";
import { uaCollectorUrl } from "../../shared/settings/app-wake";

const cachePeriodMs = 100_000;
const collectorRetryMs = 256;
const maxCollectorRetries = 8;

/** Fulfils when the script has run, and stays pending if it can't be loaded. */
export const loadOutsideScript = (url: string) =>
  new Promise<void>((resolve) => {
    addScript(`${url}?t=${Math.floor(Date.now() / cachePeriodMs)}`).loaded.then(resolve, () => {});
  });

/** Risk control's fingerprint of the browser; empty until it is known. */
export const collectedUa = () => attempt(() => window.riskUA?.getUA()) || "";

/** Calls back when the fingerprint is there, or overdue. */
export function whenUaCollected(callback: () => void) {
  function poll(retries: number) {
    if (collectedUa() || retries === maxCollectorRetries) callback();
    else setTimeout(poll, collectorRetryMs, retries + 1);
  }
  if (collectedUa()) callback();
  else loadOutsideScript(uaCollectorUrl).then(() => poll(0));
}
