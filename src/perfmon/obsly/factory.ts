import { globalScope, globalsByName } from "../../shared/runtime";
import { createBrowserAdapter } from "./hosts/browser";
import { createNativeAdapter } from "./hosts/native-engine";
import { createServerAdapter } from "./hosts/server";
import type { ObslyOptions } from "./options";
import { ObslyReporter } from "./reporter";

const createAdapter = /* @__PURE__ */ (() => {
  const { callNative, nativeLog } = globalScope;
  if (typeof callNative === "function" || typeof nativeLog === "function") return createNativeAdapter;
  const isServer = Object.prototype.toString.call(globalsByName.process) === "[object process]";
  return isServer ? createServerAdapter : createBrowserAdapter;
})();

/** A reporter for this host, yet to be installed. Pages call it with and without `new`. */
export function obslyReporter(options?: ObslyOptions) {
  return new ObslyReporter(options).initialize(createAdapter());
}
