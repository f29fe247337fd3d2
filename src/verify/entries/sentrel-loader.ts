/*
 * Loads the common script, then sends the risk probe; if the first throws, the second is skipped
 * and the error logged.
 */
import { errorMessage } from "../log-beacon";
import { loadCommonScript, log } from "../site-scripts/common-script";
import { sendRiskProbe } from "../site-scripts/risk-probe";

try {
  loadCommonScript();
  sendRiskProbe();
} catch (error) {
  log(`err${errorMessage(error)}`, "statora_js_sentrel_err");
}
