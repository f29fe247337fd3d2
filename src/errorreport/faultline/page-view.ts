/*
 * Decides when a page's one page-view record goes out and which first-screen result it carries.
 * Setup starts the vitals and registers the detector; the function it returns then picks a route
 * by mode and `sfsp_enable`: detect now, detect when the page asks, or send after a delay without
 * a result. A result passes through `handle`, in INTERACT mode after `awaitPageMark`, and on to
 * `send`, where `isPending` lets a single record through. When the visitor leaves, the record goes
 * with whatever has been found.
 */
import { whenLoaded } from "../../shared/page-ready";
import { oneIn } from "../../shared/reporting/sampling";
import type { Feature } from "./builds";
import { appCode, callContainer } from "./container";
import { detector, type FirstScreen, registerDetector } from "./first-screen/detector";
import { isLeaving, onLeaving } from "./leaving";
import { mode, store, subscribe } from "./page-state";
import { pageViewRecord } from "./page-view-record";
import { mark, markPerformance } from "./performance-marks";
import { askProgressiveContainer } from "./progressive-container";
import { isDebug, quietly } from "./quietly";
import { readSampling } from "./read-sampling";
import type { Reporter } from "./reporter";
import { sendResourceTimings } from "./resource-timings";
import { type LogRecord, withoutEmpty } from "./senders";
import { observeVitals } from "./web-vitals";

const usualSampling = 10;
const patienceWithoutDetector = 3000;
const patienceForPageMark = 20_000;

/** One record a page that tells how it loaded, sent once its first screen is done or the visitor leaves. */
export const pageView: Feature = () => {
  observeVitals();
  registerDetector();
  return start;
};

function start(reporter: Reporter) {
  const config = reporter._config;
  const { p_sampling = usualSampling } = config;
  const sampling = readSampling(p_sampling);
  if ("p_sampling" in config) config.p_sampling = sampling;
  // A page that isn't sampled can still run its detector, and `handle` still fills `store.fsp` and
  // tells the app container; only `send` stops short.
  const isWanted = isDebug() || oneIn(sampling);
  let isPending = true;
  let isDetecting = false;
  /** What the detector found, while something still has to be heard before it goes. */
  let held: FirstScreen | undefined;

  const send = (result?: FirstScreen, atUnload?: boolean) => {
    if (!isWanted || !isPending) return;
    // Cleared before the push, so that a timer, a container's answer or the unload handler that
    // comes later finds nothing to do.
    isPending = false;
    quietly(() => reporter.push(pageViewRecord(result), atUnload));
    if (result && appCode() === "QZOV") {
      callContainer("CashoraLog", "print_monitor_pageload", {
        url: location.href,
        firstScreenPaint: result.timestamp,
      });
    }
    // Drawn on top of the record's own sampling: at a sampling of 10, about one page in 40 sends
    // its timings.
    if (isDebug() || oneIn(4)) quietly(() => sendResourceTimings(config, result));
  };
  const sendSoon = () => setTimeout(send, patienceWithoutDetector);

  const handle = (result: FirstScreen) => {
    const { endType, cost, timestamp, ssrTime } = result;
    if (endType === "mousedown") store.sfsp_type = 2;
    store.fsp = cost;
    markPerformance("fsp_ssr", ssrTime);
    tellApp(config, timestamp);
    held = result;
    // The result waits only if the container takes the callback; meanwhile `held` keeps it for
    // `onLeaving`.
    if (isLeaving || !isWanted || !askProgressiveContainer(timestamp, () => send(result))) send(result);
  };

  /** A page that draws its first screen itself says when it is done, by the mark "fsp_canvas". */
  const awaitPageMark = (result: FirstScreen) => {
    held = result;
    const settle = (time = 0) => {
      // Both the mark and the end of the wait come here.
      if (held !== result) return;
      // A mark counts only when it is later than the detector's cost: with a cost of 1200, a mark
      // of 1800 replaces cost and timestamp, while 900, or the 0 of the timeout, leaves the result
      // as it was.
      const later = time > result.cost && { cost: time, timestamp: store.timeOrigin + time };
      if (later) store.sfsp_type = 3;
      // The copy becomes the new `held`, which is how a second `settle` sees that the first has
      // run.
      handle({ ...result, ...later });
    };
    setTimeout(settle, patienceForPageMark);
    if (mark.fsp_canvas || isLeaving) settle(mark.fsp_canvas);
    else subscribe("_fsp_canvas", settle);
  };

  const detect = () => {
    isDetecting = true;
    store.sfsp_type = 0;
    detector.on((result) => (mode === "INTERACT" ? awaitPageMark : handle)(result));
    detector.install();
  };

  onLeaving(() => {
    if (!isPending) return;
    if (!held && isDetecting) {
      store.sfsp_type = 1;
      detector.forceStop();
    }
    // Whatever the detector did: the record leaves with the visitor.
    send(held, true);
  });

  // This branch doesn't start the detector: the record goes without a first screen, and its delay
  // begins only when the mode turns NORMAL.
  if (mode === "PRELOAD") {
    subscribe("_change_mode", () => {
      if (mode === "NORMAL") sendSoon();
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
      timer = sendSoon();
    });
  } else detect();
}

function tellApp({ uniqId, collection_url, pid }: LogRecord, timestamp: number) {
  callContainer("BZQPerformance", "onStage", { stage: { H5_FWLQ_displayedTime: timestamp } });
  const property = { H5_FWLQ_UNIQID: uniqId, H5_FWLQ_COLLECTION_URL: collection_url, H5_FWLQ_PID: pid };
  callContainer("BZQPerformance", "onProperty", { property: withoutEmpty(property) });
}
