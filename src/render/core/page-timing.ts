/*
 * Collects durations of the page's start and sends them as one record through `window.tallyx`. The
 * `log…` methods measure up to the moment they are called, or between two stored points in time,
 * and `store` keeps and logs what could be measured. Fields such as `FSDataStart` and
 * `rendStartTime` are set from outside, and have to be set before the method that reads them.
 * `sendPerf` comes last, since it sends whatever the fields hold by then.
 */
import { joinPairs } from "../../shared/urls/query";
import type { PageLog } from "../base/log";

export const notMeasured = -1;

export const ifPositive = (value?: number) => (value && value > 0 ? value : notMeasured);

/**
 * A missing or zero point in time gives undefined, so that no duration is counted from the epoch.
 */
const between = (start?: number, end?: number) => (start && end ? end - start : undefined);

export const sinceNavigationStart = () => between(performance.timing?.navigationStart, Date.now());

type Duration =
  "initTime" | "fsDataTime" | "fsRenderTime" | "fsTime" | "requireEntryJsTime" | "baseJsExecTime";

/** The first screen's timing record, `__perf`. Times are in milliseconds; `…Start…` are points in time. */
export class PageTiming {
  initTime = notMeasured;
  browzoT0 = notMeasured;
  browzoT1 = notMeasured;
  fsDataTime = notMeasured;
  fsRenderTime = notMeasured;
  fsTime = notMeasured;
  prefetchTime = 0;
  requireEntryJsTime?: number;
  baseJsExecTime?: number;
  FSDataStart?: number;
  rendStartTime?: number;
  trackProcessTime?: number;
  hasFailApp?: boolean;
  lazyScriptTime?: number;
  fsModuleRequireTime?: number;
  fsModuleRenderTime?: number;
  reConfigTime?: number;

  constructor(public log: PageLog) {}

  logReqEntryTime() {
    this.store("requireEntryJsTime", between(window.beforeStartTime, Date.now()));
  }

  logBaseJsExecTime() {
    this.store("baseJsExecTime", between(window.docStartTime, window.beforeStartTime));
  }

  logInitTime() {
    this.store("initTime", sinceNavigationStart());
  }

  logFsDataTime() {
    this.store("fsDataTime", between(this.FSDataStart, Date.now()));
  }

  logFsRenderAllTime() {
    this.store("fsRenderTime", between(this.rendStartTime, Date.now()));
  }

  logRenderTesTime() {
    this.store("fsTime", sinceNavigationStart());
  }

  logT0T1Time() {
    const { t0, t1 = notMeasured } = window.browzo?.window?.performance ?? {};
    const { navigationStart, responseEnd } = performance.timing ?? {};
    // Without a usable `t0`, the time until the response ended takes its place: a
    // `navigationStart` of 1000 and a `responseEnd` of 1180 give 180.
    this.browzoT0 =
      t0 === undefined || t0 === notMeasured ? (between(navigationStart, responseEnd) ?? notMeasured) : t0;
    this.browzoT1 = t1;
    this.log.i(`t0:${this.browzoT0} t1:${t1}`);
  }

  /** Returns the record's gokey, if there is a logger to take it. */
  sendPerf() {
    if (!window.tallyx?.record) return undefined;
    for (const name of [
      "prefetchTime",
      "lazyScriptTime",
      "fsModuleRequireTime",
      "reConfigTime",
      "trackProcessTime",
    ] as const) {
      // Zero becomes -1 here, in the record itself. A `prefetchTime` of 0 is thus sent as `pt` -1,
      // with `isp` 0.
      this[name] = ifPositive(this[name]);
    }
    const gokey = joinPairs(this.fields(), (value) => value ?? notMeasured);
    window.tallyx.record("/hippalon.perf.fs", "EXP", gokey, "GET");
    return gokey;
  }

  protected fields(): Record<string, string | number | undefined> {
    return {
      fstime: this.fsTime,
      render: this.fsRenderTime,
      data: this.fsDataTime,
      init: this.initTime,
      t0: this.browzoT0,
      t1: this.browzoT1,
      isz: window.__isZcache ? 1 : 0,
      isp: this.prefetchTime > 0 ? 1 : 0,
      pt: this.prefetchTime,
      bt: this.baseJsExecTime,
      et: this.requireEntryJsTime,
      zt: this.lazyScriptTime,
      mt: this.fsModuleRequireTime,
      ft: this.reConfigTime,
      fa: this.hasFailApp ? 1 : 0,
      es: window.__supportsES6 ? 1 : 0,
      cb: window.__useConsoleBridge ? 1 : 0,
      dm: navigator.deviceMemory,
      tpt: this.trackProcessTime,
    };
  }

  private store(name: Duration, durationMs: number | undefined) {
    // The field keeps its earlier value, at first -1 or undefined, and nothing is logged.
    if (durationMs === undefined) return;
    this[name] = durationMs;
    this.log.i(`${name}:${durationMs}`);
  }
}
