import { type BridgeCalls, logCall } from "../apps/page/bridge-calls.ts";

/** Logs and hints that the app only takes in. They show up among the records. */
export const bridgeCalls: BridgeCalls = {
  app: {
    "BZQPageTracker.*": logCall,
    "BZQPerformance.*": logCall,
    "BZQReporter.*": logCall,
    "VNDQUserActionJSBridge.*": logCall,
  },
};
