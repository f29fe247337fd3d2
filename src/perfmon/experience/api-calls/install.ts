import type { ExperienceSdk } from "../core/contract";
import { watchGatewayCalls } from "./gateway-calls";
import { watchWebRequests } from "./web-requests";

declare global {
  interface Window {
    /** A copy of the SDK watches the page's calls already. */
    __VUZ_PLUGIN_API__?: boolean;
  }
}

/** Logs an "api" entry for each fetch, XHR and gateway call. */
export function watchApiCalls(sdk: ExperienceSdk) {
  if (window.__VUZ_PLUGIN_API__) return;
  window.__VUZ_PLUGIN_API__ = true;
  watchWebRequests(sdk);
  watchGatewayCalls(sdk);
}
