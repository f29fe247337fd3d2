import { createLoader } from "../../../shared/async/one-shot-loader";
import { createAccountUrls, type SiteNavConfig } from "./account-urls";
import { getAssetsHost, isDaily, isHttps, isPadApp, record } from "./environment";
import { escapeHTML, formatPoint } from "./text";

const pollIntervalMs = 50;
const pollTimeoutMs = 5000;

/** Calls back once the element exists; gives up silently. */
function available(id: string, callback: () => void) {
  const poll = setInterval(() => {
    if (!document.getElementById(id)) return;
    clearInterval(poll);
    callback();
  }, pollIntervalMs);
  setTimeout(() => clearInterval(poll), pollTimeoutMs);
}

/** The members that `globalToolFn` has on pages of both generations. */
export const commonToolkit = (config: SiteNavConfig) => ({
  isDaily,
  isPadApp,
  getAssetsHost,
  isHttps,
  record,
  escapeHTML,
  available,
  // It also asks for a list of child nodes, which every element has from the start.
  contentReady: available,
  createLoader,
  formatPoint,
  ...createAccountUrls(config),
});
