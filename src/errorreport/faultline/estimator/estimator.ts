// How the older builds find the first screen: by the areas of the elements that are added to the page.

import { now } from "../core/clock";
import { quietly } from "../core/debug";
import { store } from "../core/page-state";
import { countElements } from "../fields/page-overview";
import { firstScreenPoint, hasSettled, type StablePosition } from "./first-screen-point";
import { batchMaker, type PaintBatch } from "./paint-batches";

/** The two steps in which the builds' estimators differ. */
export interface EstimatorRules {
  stablePosition: StablePosition;
  /** The children of an added element are examined too. */
  descends?: true;
}

/** All three are null when nothing of significance was painted. */
export interface Estimate {
  /** Milliseconds since navigation start, and since the epoch. */
  cost: number | null;
  timestamp: number | null;
  domSize: number | null;
}

const timeoutMs = 30_000;
const idleTimeoutMs = 3000;
/** Images that load this soon after watching has stopped still count. */
const finaliseDelayMs = 1000;

export function createEstimator({ stablePosition, descends }: EstimatorRules) {
  const batches: PaintBatch[] = [];
  let state: "watching" | "stopping" | "finalised" = "watching";
  let idleTimer: ReturnType<typeof setTimeout> | undefined;
  let report: ((estimate: Estimate) => void) | undefined;

  const makeBatch = batchMaker({
    descends,
    isFirst: () => !batches.length,
    isFinalised: () => state === "finalised",
    measure,
    checkSettled,
  });

  const observer = new MutationObserver((records) => {
    const added: Element[] = [];
    for (const { addedNodes } of records)
      for (const node of addedNodes) if (node instanceof Element) added.push(node);
    addBatch(added);
  });

  function addBatch(elements: Element[]) {
    const batch = elements.length ? quietly(() => makeBatch(elements)) : undefined;
    if (!batch?.pieces.length) return;
    batches.push(batch);
    measure(batch);
  }

  /** What was added is on the screen with the next frame. */
  function measure(batch: PaintBatch) {
    requestAnimationFrame(() => {
      batch.lastTime = now();
      batch.c = countElements();
      checkSettled();
    });
  }

  function checkSettled() {
    if (state !== "watching") return;
    clearTimeout(idleTimer);
    idleTimer = setTimeout(stop, idleTimeoutMs);
    if (hasSettled(batches)) stop();
  }

  function stop() {
    if (state !== "watching") return;
    state = "stopping";
    clearTimeout(idleTimer);
    observer.disconnect();
    setTimeout(() => quietly(finalise), finaliseDelayMs);
  }

  function finalise() {
    if (state === "finalised") return;
    state = "finalised";
    observer.disconnect();
    if (!batches.length) return;
    const point = firstScreenPoint(batches.splice(0), stablePosition);
    if (!point) return report?.({ cost: null, timestamp: null, domSize: null });
    const { time: cost, domSize } = point;
    const estimate = { cost, timestamp: performance.timing.navigationStart + cost, domSize };
    store.fsp = cost;
    window.dispatchEvent(new CustomEvent("faultline.fsp", { detail: { ...estimate } }));
    report?.(estimate);
  }

  return {
    install() {
      observer.observe(document.documentElement, { childList: true, subtree: true });
      addBatch([...(document.body?.children ?? [])]);
      setTimeout(stop, timeoutMs);
    },
    /** It is not called for a page that painted nothing. */
    onReport(callback: (estimate: Estimate) => void) {
      report = callback;
    },
    forceStop: finalise,
  };
}
