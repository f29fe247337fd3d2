import { recordLater } from "../../platform/logger";
import { whenLoaded } from "../../shared/async/page-ready";
import { attempt } from "../../shared/guarded";
import { asRecord } from "../../shared/values/objects";
import { cdnOf } from "../common/cdn";
import { runCommands, watchQueue } from "./core/command-queue";
import { readMetaTags, setting } from "./core/meta-info";
import { adoptGlobal, bus, state, tallyx } from "./core/state";
import { findDeviceId, releaseLogs } from "./device/device-id";
import { watchExposures } from "./exposure/auto-exposure";
import { sampleMetaInfo } from "./logs/meta-info-sample";
import { addOperations } from "./operations";
import { watchClicks } from "./position/followed-links";
import { getParam, resetModule, spm } from "./position/link-position";
import { readPagePosition } from "./position/page-position";
import { addSecurityScript } from "./security-script";
import { reportOwnError } from "./transport/error-report";

declare global {
  interface Window {
    /** Set by the first copy of the logger on a page. */
    g_vndq_statora_loaded?: 1;
  }
}

const bodyRetryMs = 50;

/** Installs the logger as soon as the page has a body, unless another copy has. */
export function start(scriptUrl?: string | null) {
  attempt(() => {
    adoptGlobal();
    bus.publish("tallyxReady", "running");
    if (!document.body) {
      tallyx.record ??= recordLater;
      setTimeout(start, bodyRetryMs, scriptUrl);
    } else if (!window.g_vndq_statora_loaded) install(scriptUrl);
  }, reportStartError);
}

/** All in one task: the script right after the logger's finds the operations, `spm_ab` and `g_SPM`. */
function install(scriptUrl?: string | null) {
  window.g_vndq_statora_loaded = 1;
  const cdn = cdnOf(scriptUrl);
  readMetaTags();
  readPagePosition();
  addOperations(cdn);
  window.g_SPM ??= { spm, getParam, resetModule };
  watchClicks();
  watchExposures();
  addSecurityScript(cdn);
  watchQueue();
  findDeviceId(() => attempt(announceReady, reportStartError));
  // A new device has no id yet. Its commands take effect now all the same; only their logs wait.
  runCommands();
}

function announceReady() {
  bus.publish("statoraInitContext", { etag: { cna: tallyx.cna || "" } });
  releaseLogs();
  sampleMetaInfo();
  runCommands();
  state.status = "complete";
  bus.publish("statoraReady", "complete");
  sendAutomaticPageView();
}

/** A page can put it off until it has loaded ("1"), or send its page view manually ("MAN"). */
function sendAutomaticPageView() {
  const waiting = setting("statora-waiting");
  // By way of `tallyx`, where a page may have wrapped the operation.
  const send = () => tallyx.sendPV?.({ is_auto: true });
  if (waiting === "1") whenLoaded(send);
  else if (waiting !== "MAN") send();
}

function reportStartError(error: unknown) {
  const { message, stack } = asRecord(error);
  reportOwnError({ message, error: stack, filename: "statoraLoad" });
}
