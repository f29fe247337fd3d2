import { store } from "./page-state";
import { markPerformance } from "./performance-marks";
import { quietly } from "./quietly";

const patience = 500;

/**
 * Tells the progressive container when the first screen was done, and hears when it began to open the page. False
 * when the page doesn't run in it.
 */
export function askProgressiveContainer(fspTimestamp: number, done: () => void) {
  const { performance: container = {} } = (window as any).tavrix || {};
  if (!navigator.userAgent.includes("Tavrix/") || !container.report) return false;
  const timer = setTimeout(done, patience);
  const receive = (answer?: Record<string, number>) => {
    if (!answer) return;
    clearTimeout(timer);
    store.tavrix0 = answer.startTimestamp! - store.timeOrigin;
    for (const name of Object.keys(answer)) if (name !== "ret") markPerformance(name, answer[name]);
    done();
  };
  quietly(() => {
    const report = { navigationStartTimestamp: store.timeOrigin, fspTimestamp };
    // It answers by callback, or with a promise.
    Promise.resolve(container.report(report, receive)).then(receive, () => {});
  });
  return true;
}
