/*
 * Assembles the bundle's parts around one SDK instance. The plugins receive it first, in the order
 * of the list, then it becomes the global `VUZ`, and finally the page logger wraps its `log`. A
 * new plugin needs only a place in the list, as long as it takes the SDK as its argument.
 */
import { attempt } from "../../shared/guarded";
import { watchApiCalls } from "./api-calls/install";
import { watchClicks } from "./clicks/click-log";
import { createSdk } from "./core/sdk";
import { createEventLogger } from "./custom-events";
import { watchNavigationTiming } from "./page-events/navigation-timing";
import { createPageSwitch, watchPageViews } from "./page-events/page-views";
import { watchPaints } from "./page-events/paints";
import { watchResponsiveness } from "./page-events/responsiveness";
import { watchScriptErrors } from "./page-events/script-errors";
import { startPageLogger } from "./page-logger/start";
import { loadAnalysisPluginOnRequest } from "./storage-frame/analysis-plugin";

const plugins = [
  watchApiCalls,
  watchPageViews,
  watchClicks,
  watchScriptErrors,
  watchNavigationTiming,
  watchPaints,
  watchResponsiveness,
  loadAnalysisPluginOnRequest,
];

/** Starts the SDK, its plugins, and the page logger on top of them. Returns what the bundle exports. */
export function startExperienceSdk() {
  const VUZ = createSdk();
  // Each has its own `attempt`, so one that throws doesn't keep the others from starting.
  for (const plugin of plugins) attempt(() => plugin(VUZ));
  window.VUZ = VUZ;
  const VUZPluginEvent = createEventLogger(VUZ);
  return { VUZ, VUZPluginEvent, ...startPageLogger(VUZ, VUZPluginEvent, createPageSwitch(VUZ)) };
}
