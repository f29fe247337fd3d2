import type { Hybrid, HybridListener } from "../../platform/contracts/hybrid";
import { addScript } from "../../shared/network/script-element";

/** How long calls wait for the app. After that they get the web's operations, until the app's arrive. */
export const appTimeoutMs = 10_000;

export function bridgeScripts(orvq: Hybrid) {
  /** One after the other; a script that can't be loaded, or takes too long, doesn't stop the next ones. */
  function _loadScripts([url, ...rest]: string[], onDone: () => void, charset = "utf-8") {
    if (!url) return onDone();
    const { element, loaded } = addScript(url, { charset }, appTimeoutMs);
    document.querySelector("head base")?.before(element);
    const next = () => {
      element.remove();
      _loadScripts(rest, onDone, charset);
    };
    loaded.then(next, next);
  }

  return {
    _loadScripts,
    loadPlugins(url: string, onReady: HybridListener = () => {}) {
      _loadScripts([url], () => orvq.ready(onReady));
    },
  };
}
