import { installBridge } from "./breezel.ts";
import type { BridgeCalls } from "./bridge-calls.ts";
import { preloadIfAsked } from "./preload.ts";

export function install(tables: BridgeCalls[]) {
  installBridge(tables);
  preloadIfAsked();
  // The app's page loader. Its presence tells pages that their data may have been prefetched.
  if (!("TurboWeb" in window)) Object.assign(window, { TurboWeb: {} });
}
