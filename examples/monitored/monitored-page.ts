/*
 * Breaks the page on request and shows what its reporters sent. Three strands run side by side:
 * buttons cause the troubles, an event brings the figures of the first screen, and a timer asks
 * for the collectors' records twice a second. Each answer holds all records since the page began,
 * and shown counts the reports already drawn, so new ones have to come last.
 */
import type { CollectorRecord } from "../../devserver/server/collector-record.ts";
import type { FirstScreen } from "../../src/errorreport/api";
import { element } from "../../src/shared/markup";
import { flatMap } from "../../src/shared/values/arrays";
import { fieldList } from "../fields";
import { type Received, reporters } from "./reporters";

/**
 * The id must be in the page's markup; otherwise this is null in spite of its type, and the
 * caller's next step throws.
 */
const find = (id: string) => document.getElementById(id)!;

// Trouble

const troubles: Record<string, () => void> = {
  error() {
    throw new TypeError("The cart has no goods");
  },
  rejection() {
    // Nothing handles this promise, so the browser fires unhandledrejection.
    Promise.reject(new Error("The coupon service said no"));
  },
  image() {
    // The time makes a new address for each click, so every click makes a new request.
    const image = element("img", { src: `/missing/${Date.now()}.png`, alt: "", width: 1, height: 1 });
    document.body.append(image);
    image.onerror = () => {
      image.remove();
      // The monitor sees it by itself; the error reporter knows only what the page pushes.
      window.Faultline2?.push({
        type: "error",
        msg: `Image not loaded: ${image.src}`,
        sampling: 1,
      });
    };
  },
  text() {
    // A thrown string brings no stack with it.
    throw "Just a text, thrown as it is";
  },
  many() {
    const startMs = performance.now();
    for (let count = 0; count < 10_000; count++) {
      const error = new Error("Over and over");
      // Dispatched, not thrown, since a throw would end the loop at the first. The listeners run
      // before dispatchEvent returns, so the measured time includes their work.
      dispatchEvent(
        new ErrorEvent("error", { message: `Uncaught ${error}`, filename: location.href, error }),
      );
    }
    const time = Math.round(performance.now() - startMs);
    find("outcome").textContent =
      `10,000 errors in ${time} ms. The error reporter sends 20 records a page at most, the monitor one that counts them all.`;
  },
};

for (const button of document.querySelectorAll<HTMLElement>("[data-trouble]")) {
  button.addEventListener("click", () => {
    // Cleared first, because a trouble that throws lets nothing after it run.
    find("outcome").textContent = "";
    troubles[button.dataset.trouble!]!();
  });
}

// First screen

const seconds = (time: number) => (time >= 0 ? `${(time / 1000).toFixed(2)} s` : "not measured");

/**
 * The type asks for a text for each way to end, so a new one fails the type check until it has its
 * words here.
 */
const endings: Record<FirstScreen["endType"], string> = {
  idle: "nothing changed any more",
  timeout: "time was up",
  tail: "one place kept changing",
  sum_area: "more than four screens were painted",
  mousedown: "you touched the page",
  force: "the page was left",
};

addEventListener("faultline.fsp", (event) => {
  const { cost, fp, fcp, ssrTime, domSize, endType } = (event as CustomEvent<FirstScreen>).detail;
  // A cost of 1240 shows as 1.24 s, a negative one as not measured.
  find("cost").textContent = seconds(cost);
  // Matched by position with the dd elements in the page's markup, so both must keep the same
  // order.
  const values = [seconds(fp), seconds(fcp), seconds(ssrTime), domSize, endings[endType]];
  document.querySelectorAll(".screen dd").forEach((place, index) => {
    place.textContent = String(values[index] ?? "none");
  });
});

// What the collectors have

let shown = 0;

async function showReceived() {
  // Rounded down, so that a record from the page's first millisecond is not left out.
  const since = Math.floor(performance.timeOrigin);
  const response = await fetch(`/-/records?since=${since}`);
  const records: CollectorRecord[] = await response.json();
  const received = flatMap(records, (record) => {
    const reporter = reporters.find(({ path }) => record.path.startsWith(path));
    // Records at other paths are dropped here and count nowhere.
    if (!reporter) return [];
    // One request can hold several reports; each gets its reporter's name and its time since the
    // page began.
    return reporter.read(record).map((one) => ({ ...one, by: reporter.name, time: record.time - since }));
  });
  // With three drawn and five received, only the last two are drawn now.
  received.slice(shown).forEach(show);
  shown = received.length;
  find("count").textContent = String(shown);
}

let latest = { by: "", text: "", count: 0, times: element("i") };

/** Equal records that follow each other share a row. */
function show({ by, kind, text, fields, time }: Received & { by: string; time: number }) {
  // Compares with the newest row only: A, A, B, A makes three rows, the oldest with × 2. A row
  // keeps the fields and time of its first report.
  if (text === latest.text && by === latest.by) {
    latest.times.textContent = `× ${++latest.count}`;
    return;
  }
  latest = { by, text, count: 1, times: element("i") };
  const summary = element(
    "summary",
    {},
    element("b", {}, kind, element("small", {}, by)),
    element("span", {}, text),
    latest.times,
    element("small", {}, seconds(time)),
  );
  find("records").prepend(element("li", {}, element("details", {}, summary, fieldList(fields))));
}

/**
 * The first request that fails, or answer that cannot be read, ends the polling for good.
 */
const watching = setInterval(() => showReceived().catch(() => clearInterval(watching)), 500);
