import { caught } from "../core/log";
import type { Sdk } from "../core/sdk";
import type { RecordFilter } from "./filters";
import { createQueues } from "./queues";
import type { Transport } from "./transport";

const flushIntervalMs = 2000;
const tokenIntervalMs = 200;
const initialTokens = 5;
const maxTokens = 10;

/** Calling the result runs the action one token interval later, unless that is pending already. */
function afterTokenInterval(action: () => void) {
  let isPending = false;
  return () => {
    if (isPending) return;
    isPending = true;
    setTimeout(() => {
      isPending = false;
      action();
    }, tokenIntervalMs);
  };
}

/** Sends what has been queued: regularly while the page is visible, and when it goes away. Returns the queues' inlet. */
export function createBroker(sdk: Sdk, transport: Transport, passesFilters: RecordFilter) {
  const queues = createQueues(sdk, passesFilters);
  const tokens = createSendTokens();
  const ready: string[] = [];
  const retry = afterTokenInterval(flush);
  let flushTimer: ReturnType<typeof setInterval> | undefined;

  function flush() {
    if (!sdk.sampling.isDecided) return;
    ready.push(...(caught(queues.takeBatches) ?? []));
    if (ready.length && tokens.areUsedUp()) return retry();
    for (const batch of ready.splice(0)) {
      tokens.take();
      caught(() => transport.sendBatch(batch));
    }
  }

  function run() {
    if (flushTimer === undefined) flushTimer = setInterval(flush, flushIntervalMs);
    else flush();
  }

  function stop() {
    clearInterval(flushTimer);
    flushTimer = undefined;
    flush();
  }

  for (const event of ["send_after_ready", "page_on_resume"] as const) sdk.bus.on(event, run);
  for (const event of ["page_before_unload", "page_on_hide", "page_on_pause"] as const) {
    sdk.bus.on(event, stop);
  }
  return queues.add;
}

/** A flush may overdraw them. Their timer rests while all are there. */
function createSendTokens() {
  let count = initialTokens;
  const refill = afterTokenInterval(() => {
    if (++count < maxTokens) refill();
  });
  refill();
  return {
    areUsedUp: () => count <= 0,
    take() {
      count--;
      refill();
    },
  };
}
