/*
 * Answers the app calls of the channel pages: the prerender status marks the preload as ready or
 * not, two calls are just logged, and the timing call returns the browser's own figures.
 */
import { type BridgeCalls, logCall } from "../apps/page/bridge-calls.ts";
import { markPreloadReady } from "../apps/page/preload.ts";

export const bridgeCalls: BridgeCalls = {
  app: {
    "BZQReporter.reportPrerenderStatus": ({ success }) => markPreloadReady(success === true),
    "BZQBroadcast.createChannel": logCall,
    "Base.setInnerScrollViewProperty": logCall,
    "H5ProcedureGetterBridge.procedureGetter": ({ h5Url }) => ({
      h5Url,
      stages: performance.timing.toJSON(),
    }),
  },
};
