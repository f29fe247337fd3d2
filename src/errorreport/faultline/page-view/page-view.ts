import { whenLoaded } from "../../../shared/page-ready";
import { oneIn } from "../../../shared/reporting/sampling";
import type { Feature } from "../builds";
import { isMatchApp } from "../container/app-info";
import { callContainer } from "../container/bridge";
import { reportToProgressiveContainer } from "../container/progressive-container";
import { isDebug, quietly } from "../core/debug";
import { isSet, type LogRecord, withoutEmpty } from "../core/log-record";
import { mode, store, subscribe } from "../core/page-state";
import { readSampling } from "../core/sampling";
import { isUnloading, onUnload } from "../core/unload";
import { detector, type FirstScreen, registerDetector } from "../first-screen/detector";
import type { Reporter } from "../reporter/reporter";
import { pageViewRecord } from "./page-view-record";
import { mark, markPerformance } from "./performance-marks";
import { sendResourceTimings } from "./resource-timings";
import { observeVitals } from "./web-vitals";

const defaultSampling = 10;
/** One in this many page views is followed by the page's resource timings. */
const resourceTimingSampling = 4;
const delayWithoutDetectionMs = 3000;
const pageMarkTimeoutMs = 20_000;

/** How detection ended, as the record's `sfspEndType` has it. */
const endedBy = { detector: 0, unload: 1, input: 2, pageMark: 3 };

/** One record a page about how it loaded, sent once its first screen is done or the visitor leaves. */
export const pageView: Feature = () => {
  observeVitals();
  registerDetector();
  return start;
};

function start(reporter: Reporter) {
  const config = reporter._config;
  const sampling = readSampling(isSet(config.p_sampling) ? config.p_sampling : defaultSampling);
  if ("p_sampling" in config) config.p_sampling = sampling;
  const isSampled = isDebug() || oneIn(sampling);
  let isPending = true;
  let isDetecting = false;
  /** The detector's result, while the record waits for the page's mark or the progressive container. */
  let held: FirstScreen | undefined;

  const send = (result?: FirstScreen, atUnload?: boolean) => {
    if (!isSampled || !isPending) return;
    isPending = false;
    quietly(() => reporter.push(pageViewRecord(result), atUnload));
    if (result && isMatchApp(["", "QZOV"])) {
      callContainer("CashoraLog", "print_monitor_pageload", {
        url: location.href,
        firstScreenPaint: result.timestamp,
      });
    }
    if (isDebug() || oneIn(resourceTimingSampling)) quietly(() => sendResourceTimings(config, result?.cost));
  };
  const sendLater = () => setTimeout(send, delayWithoutDetectionMs);

  const handle = (result: FirstScreen) => {
    const { endType, cost, timestamp, ssrTime } = result;
    if (endType === "mousedown") store.sfsp_type = endedBy.input;
    store.fsp = cost;
    markPerformance("fsp_ssr", ssrTime);
    reportToApp(config, timestamp);
    held = result;
    const sendResult = () => send(result);
    if (isUnloading || !isSampled || !reportToProgressiveContainer(timestamp, sendResult)) sendResult();
  };

  /** A page that draws its first screen on a canvas sets the mark "fsp_canvas" when it is done. */
  const awaitPageMark = (result: FirstScreen) => {
    held = result;
    const settle = (time = 0) => {
      // Both the mark and the timeout come here.
      if (held !== result) return;
      const later = time > result.cost && { cost: time, timestamp: store.timeOrigin + time };
      if (later) store.sfsp_type = endedBy.pageMark;
      handle({ ...result, ...later });
    };
    setTimeout(settle, pageMarkTimeoutMs);
    if (mark.fsp_canvas || isUnloading) settle(mark.fsp_canvas);
    else subscribe("_fsp_canvas", settle);
  };

  const detect = () => {
    if (isDetecting) return;
    isDetecting = true;
    store.sfsp_type = endedBy.detector;
    detector.on((result) => (mode === "INTERACT" ? awaitPageMark : handle)(result));
    detector.install();
  };

  onUnload(() => {
    if (!isPending) return;
    if (!held && isDetecting) {
      store.sfsp_type = endedBy.unload;
      detector.forceStop();
    }
    // With or without a result, this is the last chance.
    send(held, true);
  });

  if (mode === "PRELOAD") {
    subscribe("_change_mode", () => {
      if (mode === "NORMAL") sendLater();
    });
  } else if (config.sfsp_enable === false) {
    let timer: ReturnType<typeof setTimeout>;
    reporter._enableFSP = () => {
      if (isPending) {
        clearTimeout(timer);
        detect();
      }
      return isPending;
    };
    whenLoaded(() => {
      timer = sendLater();
    });
  } else detect();
}

function reportToApp({ uniqId, collection_url, pid }: LogRecord, timestamp: number) {
  callContainer("BZQPerformance", "onStage", { stage: { H5_FWLQ_displayedTime: timestamp } });
  const property = { H5_FWLQ_UNIQID: uniqId, H5_FWLQ_COLLECTION_URL: collection_url, H5_FWLQ_PID: pid };
  callContainer("BZQPerformance", "onProperty", { property: withoutEmpty(property) });
}
