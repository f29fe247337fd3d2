/*
 * Sends one page-view record from a sampled page, with a first screen found by an estimator.
 * `state` moves from "held" through "estimating" and "estimated" to "sent"; `estimate` and `send`
 * check it first, so that the page's call, the timer, the container and the visitor's leaving
 * don't lead to two records. `handle` stores the overview and the profile before it sends, since
 * `send` reads both when it builds the record.
 */
import { whenLoaded, whenOpened } from "../../../shared/async/page-ready";
import { whenUnloading } from "../../../shared/departure";
import { oneIn } from "../../../shared/reporting/sampling";
import type { Feature } from "../build";
import { isInContainer } from "../container/bridge";
import { reportToCashBackApp } from "../container/cash-back-app";
import { reportToProgressiveContainer } from "../container/progressive-container";
import { isDebug, quietly } from "../core/debug";
import { store } from "../core/page-state";
import { readSampling } from "../core/sampling";
import { containerLeaveEvents } from "../core/unload";
import { createEstimator, type Estimate, type EstimatorRules } from "../estimator/estimator";
import { pageCounts } from "../fields/page-overview";
import type { Reporter } from "../reporter/reporter";
import { sampleResourceTimings } from "../uploads/resource-timings";
import { loadProfile } from "./load-profile";
import {
  defaultPageViewSampling,
  delayWithoutFirstScreenMs,
  endedBy,
  pageViewRecord,
} from "./page-view-record";

/** The page view of the older builds. Only a page that will send it looks for its first screen. */
export const estimatorFlow =
  (rules: EstimatorRules): Feature =>
  () =>
  (reporter) => {
    const config = reporter._config;
    // An empty or 0 `p_sampling` counts as unset here.
    const sampling = readSampling(config.p_sampling || (window.__IPV6__ ? 1 : defaultPageViewSampling));
    if (config.p_sampling) config.p_sampling = sampling;
    if (isDebug() || oneIn(sampling)) start(reporter, rules);
  };

function start(reporter: Reporter, rules: EstimatorRules) {
  const estimator = createEstimator(rules);
  /** "held" waits for `enableFSP`; "estimated" for the progressive container. */
  let state: "held" | "estimating" | "estimated" | "sent" = "held";
  let profileIndex: string | undefined;

  const send = (atUnload?: boolean) => {
    if (state === "sent") return;
    state = "sent";
    whenOpened(() =>
      quietly(() =>
        reporter.push({ ...pageViewRecord(), profileIndex, reserve1: store.pageOverview }, atUnload),
      ),
    );
    sampleResourceTimings();
  };

  const handle = (estimate: Estimate) => {
    state = "estimated";
    storeOverview(estimate.domSize);
    // An estimate without times gives the profile zeros, while the container below gets its
    // `timestamp` as it is.
    profileIndex = JSON.stringify(
      loadProfile({ timestamp: estimate.timestamp ?? 0, cost: estimate.cost ?? 0 }),
    );
    reportToCashBackApp(estimate);
    if (!reportToProgressiveContainer(estimate.timestamp, () => send())) send();
  };

  const estimate = () => {
    // A second call, or one after the record has gone without an estimate, installs nothing and
    // returns false.
    if (state !== "held") return false;
    state = "estimating";
    store.sfsp_type = endedBy.itself;
    estimator.onReport(handle);
    estimator.install();
    return true;
  };

  onLeave(() => {
    if (state === "held") send(true);
    // Not joined to the next test by `else`: if `forceStop` reports at once and the container
    // takes the callback, `state` is "estimated" by then, and the last test sends the record
    // without waiting.
    if (state === "estimating") {
      store.sfsp_type = endedBy.unload;
      estimator.forceStop();
    }
    // The progressive container would respond too late.
    if (state === "estimated") send();
  });

  if (reporter._config.sfsp_enable !== false) estimate();
  else {
    reporter._enableFSP = estimate;
    const sendWithoutEstimate = () => {
      // Once the page has started an estimate, the record is left to `handle` or to the visitor's
      // leaving.
      if (state !== "held") return;
      storeOverview();
      send();
    };
    whenLoaded(() => setTimeout(sendWithoutEstimate, delayWithoutFirstScreenMs));
  }
}

function storeOverview(domSize?: number | null) {
  store.pageOverview = quietly(() => JSON.stringify(pageCounts(domSize)));
}

/**
 * One departure may fire several of these events, so the callback must bear repeats: once `state`
 * is "sent", it does nothing.
 */
function onLeave(callback: () => void) {
  const listener = () => quietly(callback);
  whenUnloading(listener);
  if (isInContainer()) for (const type of containerLeaveEvents) document.addEventListener(type, listener);
}
