/*
 * Registers a one-time listener for the paint event of browsers that expose `browzo.window`, and
 * on that event posts three of their performance times as one record.
 */
import { oneIn } from "../../shared/reporting/sampling";
import type { Feature } from "./builds";
import { isDebug, quietly } from "./quietly";
import { sourceText } from "./resource-timings";
import { post, stringify } from "./senders";

const isMobile = () => /Android|webOS|iPhone/i.test(navigator.userAgent);

/** The group's own browser tells when it painted. One phone in ten passes that on. */
export const browserPaint: Feature = () => {
  const view = window as any;
  const { window: browser } = view.browzo || {};
  const report = () => {
    const { t0, t1, t2 } = browser.performance;
    // Written as a negation so that a missing or NaN `t2` also ends here; `t2 <= 0` would let both
    // through.
    if (!(t2 > 0)) return;
    const source = sourceText(view.Faultline2._config, { sampling: "", p_sampling: "", deviceModel: "" });
    const record = stringify({ msg: "__BROWZO", t0, t1, t2, stack: `t2=${t2}` });
    post(`${source}&${record}&name=performance&type=browzo-perf&sampling=10`);
  };
  // Debug mode skips the draw, yet its record still says `sampling=10`.
  if (browser && isMobile() && (isDebug() || oneIn(10))) {
    browser.addEventListener("BacktracePaintReady", () => quietly(report), { once: true });
  }
  return undefined;
};
