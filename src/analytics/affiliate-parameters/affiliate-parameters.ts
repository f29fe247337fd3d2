/*
 * Logs each parameter set found in the page's URL; the marker on `window.tallyx` makes a second
 * run do nothing.
 */
import { callLogger } from "../../platform/logger";
import { affiliateParameters } from "./read-url";

window.tallyx ??= {};
if (!window.tallyx._statora_adlqparams) {
  window.tallyx._statora_adlqparams = { status: "init" };
  for (const parameters of affiliateParameters(location.href)) {
    callLogger("appendMetaInfo", "statora-gvlqparam", parameters);
  }
}
