import { isObject } from "../../../shared/values/objects";
import { quietly } from "../core/debug";
import { store } from "../core/page-state";
import { markPerformance } from "../page-view/performance-marks";

const responseTimeoutMs = 500;

/**
 * Reports the first screen to the progressive container, and stores the container's own timings from its response.
 * False when the page doesn't run in it.
 */
export function reportToProgressiveContainer(fspTimestamp: number | null, onDone: () => void) {
  const container = window.tavrix?.performance;
  if (!navigator.userAgent.includes("Tavrix/") || !container?.report) return false;
  const timer = setTimeout(onDone, responseTimeoutMs);
  const receive = (response: unknown) => {
    if (!isObject(response)) return;
    clearTimeout(timer);
    if (response.startTimestamp) store.tavrix0 = Number(response.startTimestamp) - store.timeOrigin;
    for (const [name, time] of Object.entries(response)) if (name !== "ret") markPerformance(name, time);
    onDone();
  };
  quietly(() => {
    const timings = { navigationStartTimestamp: store.timeOrigin, fspTimestamp };
    // It responds by callback, or with a promise.
    Promise.resolve(container.report?.(timings, receive)).then(receive, () => {});
  });
  return true;
}
