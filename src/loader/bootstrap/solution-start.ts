import { assetsHost } from "../../shared/settings/cdn";
import { reportStartFailure, requireUntilThere } from "./solution-start-guards";

/** The package that brings language built-ins to browsers without them. */
export const builtIns = { name: "mui-built-ins", release: "1.0.0" };

export const marketplaceSolution = "@orvq/psolution-vndq-solution/index";
export const mallSolution = "@orvq/psolution-lmg-solution/index";

/**
 * The inline script that starts an import channel page; it stands behind the page's combined files, which may
 * have failed to bring the loader.
 */
export function startMarketplaceSolution() {
  return `(function () {
  function fail() { ${reportStartFailure} }
  if (!window.rozadere) return fail();
  ${requireUntilThere(marketplaceSolution)}
})();`;
}

/** The inline script that starts the cross-border mall's home pages, with built-ins first where they are missing. */
export function startMallSolution() {
  const { name, release } = builtIns;
  return `(function () {
  function fail() { ${reportStartFailure} }
  function start() { ${requireUntilThere(mallSolution)} }
  window.__needBabelPolyfill = typeof Set === "undefined";
  if (!window.rozadere) return fail();
  if (!window.__needBabelPolyfill) return start();
  rozadere.getScript("//${assetsHost}/@orvq/${name}/${release}/index.js", {
    success: function () { require(["@orvq/${name}/index"], start); },
    error: function (error) {
      throw new Error("get script ${name} failed. " + (error && error.message || "no err msg"));
    }
  });
})();`;
}
