import { callLogger } from "../../platform/logger";
import { start } from "./start";

const maxInitialUrlLength = 850;

if (!window.g_vndq_statora_loaded) {
  if (!navigator.userAgent.includes("Trident")) {
    callLogger("setMetaInfo", "statora-p-url-init", location.href.slice(0, maxInitialUrlLength));
  }
  if ("ontouchend" in document) callLogger("setMetaInfo", "statora-touch", "tap");
}
// `currentScript` is set only now, not when the start has to wait for the body.
start(document.currentScript?.getAttribute("src"));
