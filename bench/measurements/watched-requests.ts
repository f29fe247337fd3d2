/*
 * Measures the main thread's CPU time that monitoring scripts add to a request. For each setup and
 * kind of call, `costUs` renders a bare page with the monitor's scripts, opens it, and reads the
 * browser's task time before and after a run of sequential requests. The setup without scripts
 * gives the cost of the requests themselves, to which the others compare.
 */
import { html, json } from "../../devserver/server/api.ts";
import { renderBarePage } from "../../test/support/bare-page.ts";
import type { Measurement } from "../measurement.ts";
import { median } from "../median.ts";

const requestCount = 200;
const rounds = 5;
const url = "http://www.vendaro.com/bench";

interface Setup {
  name: string;
  scripts: string[];
  before?: string;
  after?: string;
}

const monitors: Setup[] = [
  {
    name: "vigilo",
    scripts: ["vigilo-interface", "vigilo"],
    before: "__vigilo_conf = { plugins: ['interface'] };",
    after: "__vigilo.setReady();",
  },
  {
    name: "older reporter",
    scripts: ["obsly-reporter"],
    after: "obslyReporter({ plugins: [[obslyinterfacePlugin]] }).install();",
  },
  { name: "experience SDK", scripts: ["rerad-logger", "tallyx"], before: "RERAD_LOGGER_REPORT = true;" },
  { name: "APM SDK", scripts: ["kelvapm"], after: "_apm('create', { pid: '64a1f0c2b7e94d3a8c5f6e10' });" },
];

/**
 * The combined setup joins the snippets without a separator, so each has to end with a semicolon.
 * A monitor without `before` adds nothing, because `join` turns undefined into an empty string.
 */
const setups: Setup[] = [
  { name: "none", scripts: [] },
  ...monitors,
  {
    name: "all of them",
    scripts: monitors.flatMap(({ scripts }) => scripts),
    before: monitors.map(({ before }) => before).join(""),
    after: monitors.map(({ after }) => after).join(""),
  },
];

/**
 * Source text, not functions: `makeCalls` puts it behind an `await`, so each has to be a single
 * expression that yields a promise. `onloadend` also fires after a failure, so a failed XHR
 * doesn't stall the loop. Reading the text makes the fetch last until its body has arrived.
 */
const calls = {
  XHR: `new Promise((resolve) => {
    const request = new XMLHttpRequest();
    request.open("GET", "/bench/api?page=1");
    request.onloadend = resolve;
    request.send();
  })`,
  fetch: `fetch("/bench/api?page=1").then((response) => response.text())`,
};

/** Makes the calls one after another, and then has the monitors send what they hold. */
const makeCalls = (call: string) => `(async () => {
  for (let count = 0; count < ${requestCount}; count++) await ${call};
  dispatchEvent(new Event("beforeunload"));
  await new Promise((resolve) => requestIdleCallback(resolve));
})()`;

export const measurement: Measurement = {
  title: "A request, by the monitor that watches it",
  notes:
    `Main thread: its CPU time per request in µs, recording and uploading included; ${requestCount} requests with a\n` +
    `response of 1 KB, median of ${rounds} visits. Nothing is sampled out; the APM SDK drops what exceeds 101 records in two seconds.`,

  async run({ marketplace, browser }) {
    const response = { code: 200, data: "x".repeat(1000) };
    marketplace.addRoute({ host: "www.vendaro.com", path: "/bench/api", handle: () => json(response) });

    // Without the default for `after`, the page's script would contain the word "undefined".
    async function costUs({ scripts, before, after = "" }: Setup, call: string) {
      const document = await renderBarePage(marketplace, {
        scripts,
        before,
        body: `<script>${after}</script>`,
      });
      // Each visit puts its own document under the same path, so visits must not overlap.
      marketplace.addRoute({ host: "www.vendaro.com", path: "/bench", handle: () => html(document) });
      const page = await browser.newPage();
      await page.goto(url);
      const session = await page.context().newCDPSession(page);
      // With thread ticks the durations are CPU time of the thread, so waiting for the network
      // doesn't count.
      await session.send("Performance.enable", { timeDomain: "threadTicks" });
      const busySeconds = async () =>
        (await session.send("Performance.getMetrics")).metrics.find(({ name }) => name === "TaskDuration")!
          .value;
      // The counter grows over the page's life. Taking it after the load keeps the start of the
      // monitors out of the result.
      const start = await busySeconds();
      // Resolves after the last call and the idle callback, so the uploads that `beforeunload`
      // sets off can still count.
      await page.evaluate(makeCalls(call));
      const seconds = (await busySeconds()) - start;
      await page.close();
      // From seconds to µs per request: 0.05 s over 200 requests are 250 µs.
      return (seconds * 1e6) / requestCount;
    }

    const results = setups.map((setup) => ({ setup, xhr: [] as number[], fetch: [] as number[] }));
    // In turns, so that a busy moment of this machine hits all of them.
    for (let round = 0; round < rounds; round++) {
      for (const { setup, xhr, fetch } of results) {
        xhr.push(await costUs(setup, calls.XHR));
        fetch.push(await costUs(setup, calls.fetch));
      }
    }
    return results.map(({ setup, xhr, fetch }) => ({
      monitor: setup.name,
      "XHR µs": Math.round(median(xhr)),
      "fetch µs": Math.round(median(fetch)),
    }));
  },
};
