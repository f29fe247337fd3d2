import { type BridgeCalls, bridgeFailure, logCall } from "../apps/page/bridge-calls.ts";

/** The app's title bar and status bar. The simulated app has neither, so the calls only become records. */
export const bridgeCalls: BridgeCalls = {
  app: {
    "LMRBZQWindow.setTitle": logCall,
    "LMRBZQWindow.hideTitle": logCall,
    "LMRBZQWindow.back"() {
      if (history.length < 2) throw bridgeFailure("HY_FAILED", "no page to go back to");
      history.back();
    },
    "WebAppInterface.pop": logCall,
    "Application.setStatusBarStyle": logCall,
  },
};
