import type { BreezelBridge } from "../../platform/hosts/breezel";
import { callBridge } from "../../shared/call-bridge";
import { installBreezel } from "./install-breezel";

// Calls to the app container for pages that don't know whether they run in one: elsewhere each call fails at once.

if (!Object.keys(window.Breezel ?? {}).length) {
  console.warn("load @orvq/lib-breezel");
  installBreezel();
}

/** Was there a container when this module came? */
export const isAvailable = window.Breezel?.isAvailable === true;

export const call = callBridge;

/** The same for a name such as "Plugin.method". */
export const call2: NonNullable<BreezelBridge["call2"]> = (name, params, success, failure) => {
  const bridge = window.Breezel;
  const [plugin, method] = name.split(".");
  if (bridge?.isAvailable && bridge.call2) bridge.call2(name, params, success, failure);
  else callBridge(plugin!, method!, params, success, failure);
};
