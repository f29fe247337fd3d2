import type { PageDefine, PageLoader, PageRequire } from "../../../platform/contracts/loader";
import { createReady } from "../../../platform/modules/document-ready";
import type { Loader } from "../loader";

/** Makes a loader the page's own: `rozadere`, `require`, `define` and, unless a framework has it, `TESSEL`. */
export function installGlobals(loader: Loader) {
  const previous = { require: window.require, define: window.define };

  const require: PageRequire = (...args) => {
    loader.use(...args);
  };
  require.config = (...args: Parameters<Loader["config"]>) => {
    loader.config(...args);
  };
  require.async = require;

  const define: PageDefine = (...args: unknown[]) => {
    loader.add(...args);
  };
  define.amd = {};

  const rozadere: PageLoader = Object.assign(loader, {
    ready: createReady(),
    noAMDFlag() {
      define.amd = null;
    },
    noConflict() {
      Object.assign(window, previous);
    },
  });
  Object.assign(window, { rozadere, require, define });
  if (!window.TESSEL || window.TESSEL.isRozadere) window.TESSEL = rozadere;
}
