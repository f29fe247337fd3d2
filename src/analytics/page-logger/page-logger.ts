import { callLogger } from "../../platform/logger";
import { whenLoaded } from "../../shared/page-ready";
import { watchExposures } from "./auto-exposure";
import { runQueue } from "./command-queue";
import { askForId, recallId } from "./device-id";
import { bus } from "./event-bus";
import { watchClicks } from "./followed-links";
import { getParam, resetModule, spm } from "./link-position";
import { page, state, tallyx } from "./logger";
import { setting } from "./meta-info";
import { sampleMetaInfo } from "./meta-info-sample";
import { addOperations, prepare } from "./operations";
import { addSecurityScript } from "./security-script";
import { inShortTasks } from "./short-tasks";

if (!page.g_vndq_statora_loaded) {
  if (!navigator.userAgent.includes("Trident")) {
    callLogger("setMetaInfo", "statora-p-url-init", location.href.slice(0, 850));
  }
  if ("ontouchend" in document) callLogger("setMetaInfo", "statora-touch", "tap");
}
inShortTasks(start());

function* start(): Generator<void> {
  bus.publish("tallyxReady", "running");
  if (!document.body) {
    setTimeout(() => inShortTasks(start()), 50);
    return;
  }
  if (page.g_vndq_statora_loaded) return;
  page.g_vndq_statora_loaded = 1;
  addOperations();
  yield;
  prepare();
  page.g_SPM ??= { spm, getParam, resetModule };
  yield;
  watchClicks();
  addSecurityScript();
  // Commands wait for the device's id, so that every record carries it.
  const isKnown = recallId();
  yield;
  if (isKnown) yield* begin();
  else askForId(() => inShortTasks(begin()));
}

function* begin() {
  bus.publish("statoraInitContext", { etag: { cna: tallyx.cna || "" } });
  sampleMetaInfo();
  yield* runQueue();
  state.status = "complete";
  bus.publish("statoraReady", "complete");
  yield;
  // Pages can have their page view wait until they have loaded, or send it themselves.
  const waiting = setting("statora-waiting");
  const sendPageView = () => tallyx.sendPV({ is_auto: true });
  if (waiting === "1") whenLoaded(sendPageView);
  else if (waiting !== "MAN") sendPageView();
  yield;
  watchExposures();
}
