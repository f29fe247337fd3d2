// The group's own browser measures when a page is painted; these features pass its times on.

import type { GroupBrowserPerformance } from "../../../platform/hosts/group-browser";
import { oneIn } from "../../../shared/reporting/sampling";
import type { Feature } from "../build";
import { isDebug, quietly } from "../core/debug";
import type { LogRecord } from "../core/log-record";
import { build, store } from "../core/page-state";
import { post, stringify } from "../core/senders";
import { pageViewRecord } from "../page-view/page-view-record";

/**
 * Serves both for the draw and as the rate written into the record, so the two stay equal.
 */
const sampling = 10;

const isMobile = () => /Android|webOS|iPhone/i.test(navigator.userAgent);

export const browserPaint: Feature = () => {
  // Only the first event counts: if `t2` is missing or 0 then, nothing is sent for this page.
  onPaintReady({ once: true }, ({ t0, t1, t2 = 0 }) => {
    if (t2 > 0)
      send(
        { msg: "__BROWZO", t0, t1, t2, stack: `t2=${t2}` },
        { sampling: "", p_sampling: "", deviceModel: "" },
      );
  });
  // `install` attaches only what a feature returns; here the listener is already registered and
  // needs no reporter.
  return undefined;
};

/** The older form: a whole page-view record, each time that the browser has measured. */
export const backtracePaint: Feature = () => {
  onPaintReady({}, ({ t0, t1, t2 }) => {
    // Read at each event, so that a later record carries what the page has set by then.
    const { interactive, tti = "", pageOverview } = store;
    const record = pageViewRecord();
    record.stack += `${interactive ? `&interactive=${interactive}` : ""}&stti=${tti}&t2=${t2}`;
    send({ ...record, t0, t1, t2, reverse1: pageOverview });
  });
  return undefined;
};

function onPaintReady(options: AddEventListenerOptions, callback: (times: GroupBrowserPerformance) => void) {
  const browser = window.browzo?.window;
  // The draw is made once, before listening: a page reports all its paint events or none. Debug
  // mode skips the draw but still needs the browser's object and a mobile user agent.
  if (!browser || !isMobile() || !(isDebug() || oneIn(sampling))) return;
  // Runs long after `start` has returned, outside its guard, and so needs its own.
  const listener = () => quietly(() => browser.performance && callback(browser.performance));
  browser.addEventListener?.("BacktracePaintReady", listener, options);
}

function send(record: LogRecord, overrides?: LogRecord) {
  post(
    build.upload.query(
      `${stringify(record)}&name=performance&type=browzo-perf&sampling=${sampling}`,
      overrides,
    ),
  );
}
