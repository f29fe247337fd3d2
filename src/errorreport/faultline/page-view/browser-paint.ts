/*
 * Waits on a sampled phone for one paint event of the browser, then posts its times directly,
 * without a reporter's `push`.
 */
import { oneIn } from "../../../shared/reporting/sampling";
import type { Feature } from "../builds";
import { isDebug, quietly } from "../core/debug";
import { post, stringify } from "../core/senders";
import { leadingQuery } from "./leading-query";

const sampling = 10;

const isMobile = () => /Android|webOS|iPhone/i.test(navigator.userAgent);

/** Passes on the paint times that the group's own browser measures. */
export const browserPaint: Feature = () => {
  const browser = window.browzo?.window;
  const report = () => {
    const { t0, t1, t2 = 0 } = browser?.performance || {};
    // A missing `t2` has become 0 above; put this way, the test also turns away NaN.
    if (!(t2 > 0)) return;
    const config = window.Faultline2?._config;
    // The config's own sampling is blanked, as the query below ends with the one for this record.
    const leading = leadingQuery(config, { sampling: "", p_sampling: "", deviceModel: "" });
    const record = stringify({ msg: "__BROWZO", t0, t1, t2, stack: `t2=${t2}` });
    post(`${leading}&${record}&name=performance&type=browzo-perf&sampling=${sampling}`);
  };
  if (browser && isMobile() && (isDebug() || oneIn(sampling))) {
    browser.addEventListener?.("BacktracePaintReady", () => quietly(report), { once: true });
  }
  return undefined;
};
