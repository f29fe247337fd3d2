// Calls to the app container for pages that don't know whether they run in one: elsewhere each call fails at once.

import { callBridge } from "../../shared/apps/call-bridge";
import { hasBridge, installBreezel } from "./install-breezel";

if (!hasBridge()) {
  console.warn("load @orvq/lib-breezel");
  installBreezel();
}

/** Whether there was a container when this module loaded. */
export const isAvailable = window.Breezel?.isAvailable === true;

export const call = callBridge;

/** The same for a name such as "Plugin.method". */
export function call2(
  name: string,
  params: object,
  onSuccess?: (response: unknown) => void,
  onFailure?: (failure: unknown) => void,
) {
  const bridge = window.Breezel;
  const [plugin = "", method = ""] = name.split(".");
  if (bridge?.isAvailable && bridge.call2) bridge.call2(name, params, onSuccess, onFailure);
  else callBridge(plugin, method, params, onSuccess, onFailure);
}
