import type { Hybrid, HybridListener } from "../../platform/contracts/hybrid";

export function bridgeScripts(orvq: Hybrid) {
  /** One after the other; a script that can't be loaded doesn't stop the next ones. */
  function _loadScripts([url, ...rest]: string[], onDone: () => void, charset = "utf-8") {
    if (!url) return onDone();
    const script = document.createElement("script");
    script.charset = charset;
    script.onload = script.onerror = () => {
      script.remove();
      _loadScripts(rest, onDone, charset);
    };
    script.src = url;
    document.head.insertBefore(script, document.head.querySelector("base"));
  }

  return {
    _loadScripts,
    loadPlugins(url: string, onReady: HybridListener = () => {}) {
      _loadScripts([url], () => orvq.ready(onReady));
    },
  };
}
