/*
 * Answers the app's `commitEnter` call with an empty object.
 */
import type { BridgeCalls } from "../apps/page/bridge-calls.ts";

export const bridgeCalls: BridgeCalls = {
  app: { "VNDQUserActionJSBridge.commitEnter": () => ({}) },
};
