import { store } from "./page-state";
import { markPerformance } from "./performance-marks";
import { quietly } from "./quietly";

const patience = 500;

const container = () => (window as any).tavrix?.performance;

export const inProgressiveContainer = () =>
  navigator.userAgent.includes("Tavrix/") && typeof container()?.report === "function";

/** Tells the progressive container when the first screen was done, and hears when it began to open the page. */
export function askProgressiveContainer(fspTimestamp: number, done: () => void) {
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
    container()
      .report(report, receive)
      ?.then?.(receive, () => {});
  });
}
