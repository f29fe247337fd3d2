/*
 * Runs the vitals from observing to finishing against a fake `PerformanceObserver`, then checks
 * the values left in the shared `vitals` object.
 */
import { expect, test } from "vitest";
import { finishVitals, observeVitals, vitals } from "./web-vitals";

test("the worst burst of shifts counts, and of long tasks what is over 50 ms", () => {
  const shift = (startTime: number, value: number, hadRecentInput = false) => ({
    startTime,
    value,
    hadRecentInput,
    sources: [{ node: document.body.appendChild(new Text("x")), currentRect: 1, previousRect: 2 }],
  });
  // The shift at 200 follows input and is ignored. Those at 100 and 600 form one burst of 0.3; the
  // one at 3000 comes 2400 ms later and starts another, adding only to the total of 0.35.
  const measured: Record<string, object[]> = {
    "layout-shift": [shift(100, 0.1), shift(200, 5, true), shift(600, 0.2), shift(3000, 0.05)],
    longtask: [{ duration: 80 }, { duration: 40 }],
    "first-input": [{ startTime: 10, processingStart: 35 }],
  };
  // The callback is never called, so entries can arrive only through `takeRecords`. Paint entries
  // are not among the supported types, which leaves `lcp` at 0.
  window.PerformanceObserver = class {
    static supportedEntryTypes = Object.keys(measured);
    private type = "";
    observe({ type }: { type: string }) {
      this.type = type;
    }
    takeRecords() {
      return measured[this.type];
    }
    disconnect() {}
  } as any;

  observeVitals();
  finishVitals();
  expect(vitals).toMatchObject({ lcp: { value: 0 }, fid: { value: 25 }, tbt: { value: 30 } });
  expect(vitals.cls).toMatchObject({
    value: expect.closeTo(0.3),
    total: expect.closeTo(0.35),
    entries: { startTime: 600, value: 0.2, sources: [{ currentRect: 1, nodePath: "html > body" }] },
  });
});
