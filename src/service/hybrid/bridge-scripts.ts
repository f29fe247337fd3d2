import type { Hybrid, HybridListener } from "../../platform/contracts/hybrid";
import { addScript } from "../../shared/network/script-element";

const defaultTimeoutMs = 10_000;

export function bridgeScripts(orvq: Hybrid) {
  /** One after the other; a script that can't be loaded, or takes too long, doesn't stop the next ones. */
  function _loadScripts(
    [url, ...rest]: string[],
    onDone: () => void,
    charset = "utf-8",
    timeoutMs = defaultTimeoutMs,
  ) {
    if (!url) return onDone();
    const { element, loaded } = addScript(url, { charset }, timeoutMs);
    document.querySelector("head base")?.before(element);
    const next = () => {
      element.remove();
      _loadScripts(rest, onDone, charset, timeoutMs);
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
