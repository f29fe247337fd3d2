import { asArray } from "../../../shared/values/objects";
import { quietly } from "../../common/quietly";
import { commonJsModule } from "../common-js";
import { pageNameStorage } from "../name-storage";
import type { Build } from "./builds";
import { captureClicks } from "./capture/clicks";
import { captureExposures } from "./capture/exposures";
import { parse, stringify } from "./core/caret-text";
import { pageParam } from "./core/page-params";
import { userIdPlugin } from "./core/user-id";
import { recordMode } from "./records/sending";
import { createTracker } from "./tracker";
import type { BehaviourTracker, LoggerStub } from "./types";

declare const define: (((factory: () => unknown) => void) & { amd?: unknown }) | undefined;

/** Starts the tracker at once, or when the page's AMD loader runs this script as a module. */
export function publishTracker(build: Build) {
  pageNameStorage();
  const start = () => startTracker(build);
  const host = commonJsModule();
  if (host) host.exports = start();
  else if (typeof define === "function" && define.amd) define(start);
  else (window.__pathlo ??= {}).starter = start();
}

/** The page's tracker, of whichever build came first. */
function startTracker(build: Build) {
  const present = window.VoduPathlo;
  if (present && !present._isInit) return present;

  const tracker = createTracker(build);
  const plugins = [recordMode, userIdPlugin(build), captureClicks, captureExposures];
  tracker.loadPlugins(plugins.filter(Boolean));
  disableOlderLogger();
  if (present) takeOver(present, tracker);

  const lanInfo = pageParam("lanInfo") || pageParam("laninfo");
  if (lanInfo) tracker.set({ mdata: { lanInfo } });
  tracker.set(window._to);
  tracker.set(window._pathlo_loader_cfg);
  tracker.set({ parse, stringify });
  tracker.run();
  window.VoduPathlo = tracker;

  if (window.BizLog) takeOver(window.BizLog, tracker);
  return tracker;
}

function disableOlderLogger() {
  if (typeof window.BizLog?.call !== "function") return;
  const disable = () => quietly(() => window.BizLog?.call("config", { disabled: true }), console.warn);
  disable();
  // The payment app may bring its own copy with its bridge.
  document.addEventListener("CoinveraJSBridgeReady", disable);
}

/** Page code that holds on to the stub reaches the tracker from now on. */
function takeOver(stub: LoggerStub, tracker: BehaviourTracker) {
  stub.call = (...command) => tracker.call(...command);
  for (const waiting of asArray(stub._readyToRun))
    if (typeof waiting === "function") quietly(() => waiting(), console.warn);
}
