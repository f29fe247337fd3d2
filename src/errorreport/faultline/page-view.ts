import { whenLoaded } from "../../shared/page-ready";
import { oneIn } from "../../shared/reporting/sampling";
import type { Feature } from "./builds";
import { appInformation, callContainer } from "./container";
import { detector, type FirstScreen, registerDetector } from "./first-screen/detector";
import { isLeaving, onLeaving } from "./leaving";
import { mode, store, subscribe } from "./page-state";
import { pageViewRecord } from "./page-view-record";
import { markedTime, markPerformance } from "./performance-marks";
import { askProgressiveContainer, inProgressiveContainer } from "./progressive-container";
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
  const isWanted = isDebug() || oneIn(sampling);
  let isPending = true;
  /** The result, while something still has to be heard before it goes. */
  let held: FirstScreen | undefined;

  const send = (result?: FirstScreen, atUnload?: boolean) => {
    if (!isWanted || !isPending) return;
    isPending = false;
    quietly(() => reporter.push(pageViewRecord(result), atUnload));
    if (result) tellCashBackApp(result);
    if (isDebug() || oneIn(4)) quietly(() => sendResourceTimings(config, result));
  };
  const sendIn = (delay: number) => setTimeout(send, delay);

  const handle = (result: FirstScreen) => {
    if (result.endType === "mousedown") store.sfsp_type = 2;
    store.fsp = result.cost;
    store.nodeSize = result.domSize;
    markPerformance("fsp_ssr", result.ssrTime);
    tellApp(config, result);
    if (isLeaving || !inProgressiveContainer() || !isWanted) send(result);
    else {
      held = result;
      askProgressiveContainer(result.timestamp, () => send(result));
    }
  };

  /** A page that draws its first screen itself says when it is done, by the mark "fsp_canvas". */
  const awaitPageMark = (result: FirstScreen) => {
    held = result;
    const settle = (time?: number) => {
      if (held !== result) return;
      held = undefined;
      clearTimeout(timer);
      if (time && time > result.cost) {
        store.sfsp_type = 3;
        handle({ ...result, cost: time, timestamp: store.timeOrigin + time });
      } else handle(result);
    };
    const timer = setTimeout(settle, patienceForPageMark);
    const time = markedTime("fsp_canvas");
    if (time || isLeaving) settle(time);
    else subscribe("_fsp_canvas", settle);
  };

  const receive = (result: FirstScreen) => {
    if (mode === "INTERACT") awaitPageMark(result);
    else handle(result);
  };

  const detect = () => {
    store.sfspEnable = true;
    store.sfsp_type = 0;
    detector.on(receive);
    detector.install();
  };

  onLeaving(() => {
    if (!isPending) return;
    if (held) send(held, true);
    else if (store.sfspEnable) {
      store.sfsp_type = 1;
      detector.forceStop();
    }
    // Whatever the detector did: the record leaves with the visitor.
    send(undefined, true);
  });

  if (mode === "PRELOAD") {
    subscribe("_change_mode", ({ nextMode }) => {
      if (nextMode === "NORMAL") sendIn(patienceWithoutDetector);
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
      timer = sendIn(patienceWithoutDetector);
    });
  } else detect();
}

function tellApp({ uniqId, collection_url, pid }: LogRecord, { timestamp }: FirstScreen) {
  callContainer("BZQPerformance", "onStage", { stage: { H5_FWLQ_displayedTime: timestamp } });
  const property = { H5_FWLQ_UNIQID: uniqId, H5_FWLQ_COLLECTION_URL: collection_url, H5_FWLQ_PID: pid };
  callContainer("BZQPerformance", "onProperty", { property: withoutEmpty(property) });
}

function tellCashBackApp({ timestamp }: FirstScreen) {
  if (appInformation()[1] !== "QZOV") return;
  callContainer("CashoraLog", "print_monitor_pageload", { url: location.href, firstScreenPaint: timestamp });
}
