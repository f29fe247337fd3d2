import type { Hybrid } from "./types";

export function bridgeScripts(orvq: Hybrid) {
  /** One after the other; a script that can't be loaded doesn't keep the next ones away. */
  function _loadScripts([address, ...rest]: string[], done: () => void, charset = "utf-8") {
    if (!address) return done();
    const script = document.createElement("script");
    script.charset = charset;
    script.onload = script.onerror = () => {
      script.remove();
      _loadScripts(rest, done, charset);
    };
    script.src = address;
    document.head.insertBefore(script, document.head.querySelector("base"));
  }

  return {
    _loadScripts,
    loadPlugins(address: string, callback: (orvq: Hybrid) => void = () => {}) {
      _loadScripts([address], () => orvq.ready(callback));
    },
  };
}
