/*
 * Answers the app's login call with the sign-in sheet; cancelling it, or leaving the name blank,
 * fails the call.
 */
import { type BridgeCalls, bridgeFailure } from "../apps/page/bridge-calls.ts";
import { signIn } from "./app-sign-in.ts";

export const bridgeCalls: BridgeCalls = {
  app: {
    async "aluBZQJSBridge.sdkLogin"() {
      if (!(await signIn())) throw bridgeFailure("HY_USER_CANCEL");
    },
  },
};
