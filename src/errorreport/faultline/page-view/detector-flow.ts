import { whenLoaded, whenOpened } from "../../../shared/async/page-ready";
import { cleanRecord } from "../../../shared/reporting/credential-removal";
import { oneIn } from "../../../shared/reporting/sampling";
import type { Feature } from "../build";
import { callContainer } from "../container/bridge";
import { reportToCashBackApp } from "../container/cash-back-app";
import { reportToProgressiveContainer } from "../container/progressive-container";
import { isDebug, quietly } from "../core/debug";
import { isSet, type LogRecord, withoutEmpty } from "../core/log-record";
import { getMode, store, subscribe } from "../core/page-state";
import { readSampling } from "../core/sampling";
import { isUnloading, onUnload } from "../core/unload";
import { getPageOverview } from "../fields/page-overview";
import {
  type Detector,
  type DetectorBuild,
  type FirstScreen,
  registerDetector,
} from "../first-screen/detector";
import type { Reporter } from "../reporter/reporter";
import { sampleResourceTimings } from "../uploads/resource-timings";
import { loadProfile } from "./load-profile";
import {
  defaultPageViewSampling,
  delayWithoutFirstScreenMs,
  endedBy,
  pageViewRecord,
} from "./page-view-record";
import { mark, markPerformance, setMark } from "./performance-marks";
import { finishVitals, observeVitals, vitals } from "./web-vitals";

const pageMarkTimeoutMs = 20_000;

/** What became of the first screen. Its result waits for the page's own mark, then for the progressive container. */
type Detection =
  | { state: "off" | "running" | "done" }
  | { state: "awaiting mark" | "awaiting container"; result: FirstScreen };

/** One record a page about how it loaded, sent once the detector has found its first screen or the visitor leaves. */
export const detectorFlow =
  (detectorBuild: DetectorBuild): Feature =>
  () => {
    observeVitals();
    const detector = registerDetector(detectorBuild);
    return (reporter) => start(reporter, detector);
  };

function start(reporter: Reporter, detector: Detector) {
  const config = reporter._config;
  const sampling = readSampling(isSet(config.p_sampling) ? config.p_sampling : defaultPageViewSampling);
  if ("p_sampling" in config) config.p_sampling = sampling;
  const isSampled = isDebug() || oneIn(sampling);
  let isSent = false;
  // Nothing else may hold a result: with it the page's elements would stay in memory.
  let detection: Detection = { state: "off" };

  const send = (result?: FirstScreen, atUnload?: boolean) => {
    if (!isSampled || isSent) return;
    isSent = true;
    whenOpened(() => quietly(() => reporter.push(pageViewWith(result), atUnload)));
    if (result) reportToCashBackApp(result);
    sampleResourceTimings(result?.cost);
  };
  const sendLater = () => setTimeout(send, delayWithoutFirstScreenMs);
  const sendWithResult = (atUnload?: boolean) => {
    const result = "result" in detection ? detection.result : undefined;
    if (result) detection = { state: "done" };
    send(result, atUnload);
  };

  const detect = () => {
    if (detection.state !== "off") return;
    detection = { state: "running" };
    store.sfsp_type = endedBy.itself;
    detector.on((result) => (getMode() === "INTERACT" ? awaitMark : handle)(result));
    detector.install();
  };

  /** A page that draws its first screen on a canvas sets the mark "fsp_canvas" when it is done. */
  const awaitMark = (result: FirstScreen) => {
    detection = { state: "awaiting mark", result };
    setTimeout(endWait, pageMarkTimeoutMs);
    if (mark.fsp_canvas || isUnloading()) endWait(mark.fsp_canvas);
    else subscribe("_fsp_canvas", endWait);
  };

  /** Both the mark and the timeout come here. */
  const endWait = (time = 0) => {
    if (detection.state !== "awaiting mark") return;
    const { result } = detection;
    const later = time > result.cost && { cost: time, timestamp: store.timeOrigin + time };
    if (later) store.sfsp_type = endedBy.pageMark;
    handle({ ...result, ...later });
  };

  const handle = (result: FirstScreen) => {
    const { endType, cost, timestamp, ssrTime } = result;
    if (endType === "mousedown") store.sfsp_type = endedBy.input;
    store.fsp = cost;
    markPerformance("fsp_ssr", ssrTime);
    reportToApp(config, timestamp);
    detection = { state: "awaiting container", result };
    if (isUnloading() || !isSampled || !reportToProgressiveContainer(timestamp, sendWithResult))
      sendWithResult();
  };

  onUnload(() => {
    if (isSent) return;
    if (detection.state === "running") {
      store.sfsp_type = endedBy.unload;
      detector.forceStop();
    }
    // With or without a result, this is the last chance.
    sendWithResult(true);
  });

  if (getMode() === "PRELOAD") {
    subscribe("_change_mode", () => {
      if (getMode() === "NORMAL") sendLater();
    });
  } else if (config.sfsp_enable === false) {
    let timer: ReturnType<typeof setTimeout>;
    reporter._enableFSP = () => {
      if (!isSent) {
        clearTimeout(timer);
        detect();
      }
      return !isSent;
    };
    whenLoaded(() => {
      timer = sendLater();
    });
  } else detect();
}

/** The page-view record with the web vitals and what is known of the first screen. */
function pageViewWith(result?: FirstScreen) {
  finishVitals();
  for (const [name, { value }] of Object.entries(vitals)) {
    if (value) setMark(name, name === "lcp" ? Math.floor(value) : value);
  }
  const record: LogRecord = pageViewRecord();
  if (result) {
    record.profileIndex = JSON.stringify(loadProfile(result));
    record.sfspLastImg = result.lastImg;
    if (result.haveIgnoreAttr) record.haveIgnoreAttr = "Y";
    for (const [name, vital] of Object.entries(vitals)) record[`__${name}__`] = JSON.stringify(vital);
  }
  // Not `reverse1`, the field that is dropped from long queries.
  record.reserve1 = getPageOverview(result?.domSize);
  return record;
}

function reportToApp({ uniqId, collection_url, pid }: LogRecord, timestamp: number) {
  callContainer("BZQPerformance", "onStage", { stage: { H5_FWLQ_displayedTime: timestamp } });
  const property = { H5_FWLQ_UNIQID: uniqId, H5_FWLQ_COLLECTION_URL: collection_url, H5_FWLQ_PID: pid };
  callContainer("BZQPerformance", "onProperty", { property: cleanRecord(withoutEmpty(property)) });
}
