/*
 * Collects time stamps while the first screen is built and turns them into one timing record when
 * its modules have been rendered. `takeStamps` and the data hook gather the input; `finish` then
 * derives the measurements with `readMeasurements`, shortens them with `toRecord`, lets the page
 * change the result and sends it. Measurements and record are separate because the page's
 * `__setPerf` gets both. Times that couldn't be measured are mostly -1, and yes-or-no values in
 * the record are 1 or 0.
 */
import type { PageDocument } from "../../pagedata/api";
import { callBridge } from "../../shared/apps/call-bridge";
import { globalScope } from "../../shared/runtime";
import { isTrue } from "../../shared/values/flags";
import { asRecord, isObject } from "../../shared/values/objects";
import type { AbilityContext } from "../engine/ability-context";
import { flag, type Stamps, span, type TimingRecord, takeStamps, unknownValue } from "./first-screen-record";
import { sendRecord } from "./send-record";

declare global {
  interface Window {
    /** Lets the page change the record before it is sent. */
    __setPerf?(record: TimingRecord, recorder: CrossBorderPerfRecorder): TimingRecord;
    // Set by pages and their containers, for this record.
    __useConsoleBridge?: unknown;
    /**
     * Sent as `hrt` when positive, otherwise as -1.
     */
    __hydrateRenderTime?: number;
    /**
     * `true` is enough to count the page as server-rendered; without it, embedded data or markup
     * in the screen decides.
     */
    __prerender_hydrate?: boolean;
  }
}

/**
 * Derived from the function's result, so a measurement added there reaches the type of `__setPerf`
 * too.
 */
type CrossBorderPerfRecorder = ReturnType<typeof readMeasurements>;

/** Measures the first screen of a cross-border page once, publishes the record as `__perf` and sends it. */
export default function measureCrossBorderPage(this: AbilityContext) {
  // `takeStamps` reads `window` at once, so this must come first where there is none.
  if (!("onload" in globalScope) || this.isLate) return;
  // Must precede the hook for `finish`, which reads the `afterModuleRender` stamp. Were that stamp
  // still missing, the render time and the first screen's time would both be -1.
  const stamps = takeStamps(this);
  // Further screens may be merged before the first one is rendered.
  let screen: PageDocument = {};
  this.hook("pageDataAfterFirstScreen", () => {
    // Without a result the empty object gives the fallbacks: a prefetch time of 0 and the device
    // level "unknown".
    screen = this.store.get("pageData.resultValue") ?? {};
  });

  function finish() {
    // Needed even if the page has its own record, for the bridge call and for `__setPerf`.
    const recorder = readMeasurements(stamps, screen);
    if (recorder.isTavrix) callBridge("TavrixJSBridge", "monitor.pageRenderFinished", {});
    // A page may have put a record of its own there.
    const record = (window.__perf as TimingRecord | undefined) ?? toRecord(recorder);
    // Published before `__setPerf` is called, so that the page's function finds the record on the
    // window too.
    window.__perf = record;
    // The function's return value replaces the record, so changing the argument isn't enough: it
    // must also be returned.
    const final = typeof window.__setPerf === "function" ? window.__setPerf(record, recorder) : record;
    window.__perf = final;
    sendRecord("/daruvirududev.perf.fs", final ?? {}, 1);
  }
  this.hook("afterModuleRender", finish, { once: true });
}

/**
 * "120" gives 120, whereas 0, a negative number and text that isn't a number give -1.
 */
const positiveOrUnknown = (value: unknown) => (Number(value) > 0 ? Number(value) : unknownValue);

/** Pages read these by their names, in `__setPerf`. */
function readMeasurements(stamps: Stamps, screen: PageDocument) {
  // With navigation at 1000, data start at 1400, the hook before storing at 1700, the one after
  // the first screen at 1750 and the end of rendering at 2100, `initTime` is 400, `fsDataTime`
  // 300, `fsRenderTime` 350 and `fsTime` 1100. The 50 between 1700 and 1750 are
  // `parallelSsrRenderTime`.
  const { navigationStartTime, afterModuleRender: renderEndTime } = stamps;
  const { pageDataBeforeFirstScreen: dataStart, pageDataAfterFirstScreen: renderStartTime } = stamps;
  const storeStart = stamps.pageDataAfGetFirstScreenDataBfStore;
  // An unknown start is -1, and subtracting it would pass an epoch time off as a duration. As
  // undefined it makes `span` return -1; the two parallel durations become 0.
  const start = navigationStartTime < 0 ? undefined : navigationStartTime;
  const { docStartTime, beforeStartTime, __INIT_DATA } = window;
  // These marks take precedence; without them `t0` is counted to the end of the response and `t1`
  // is unknown.
  const { t0, t1 } = window.browzo?.window?.performance ?? {};
  const isFirstScreen = isTrue(screen.isFirstScreen);
  return {
    navigationStartTime,
    FSDataStart: dataStart,
    parallelSsrStart: storeStart,
    parallelSsrCurrentTime: renderStartTime,
    renderStartTime,
    renderEndTime,
    beforeModuleLoadTime: stamps.beforeModuleLoader ?? unknownValue,
    initTime: span(start, dataStart),
    ucT0: t0 ?? span(start, window.performance?.timing?.responseEnd),
    ucT1: t1 ?? unknownValue,
    fsDataTime: span(dataStart, storeStart),
    fsRenderTime: span(renderStartTime, renderEndTime),
    fsTime: span(start, renderEndTime),
    docToFsTime: span(docStartTime, renderEndTime),
    baseJsExecTime: span(docStartTime, beforeStartTime),
    requireEntryJsTime: span(beforeStartTime, dataStart),
    fsModuleRequireTime: isFirstScreen
      ? span(stamps.beforeModuleLoader, stamps.afterModuleLoader)
      : unknownValue,
    reConfigTime: unknownValue,
    prefetchTime: Number(screen.prefetchTime) || 0,
    gatxPrefetch: isTrue(screen.gatxPrefetch),
    trackProcessTime: positiveOrUnknown(screen.trackProcessTime),
    hasFailApp: !!screen.failApp?.length,
    deviceLevel: String(screen.deviceLevel || "unknown"),
    isTavrix: flag(isObject(window.__tavrix_environment__)),
    isTavrixPrefetch: flag(window.___tavrixDataPrefetch___),
    tavrixPrefetchSuccess: flag(window.___tavrixDataPrefetchSuccess___),
    isSsr: flag(window.__prerender_hydrate === true || __INIT_DATA !== undefined || screen.html),
    ssrHitBucket: screen.ssrHitBucket,
    ssrTime: __INIT_DATA ? span(start, beforeStartTime) : unknownValue,
    serverRenderTime: positiveOrUnknown(asRecord(screen.logger).ssrRenderTime),
    parallelSsrRenderTime: start ? Math.max(0, span(storeStart, renderStartTime)) : 0,
    parallelSsrTime: Math.max(0, span(start, renderStartTime)),
  };
}

/**
 * A prefetch time of 0 becomes -1 in `pt` while `isp` is 0, so that no prefetch doesn't look like
 * one that took no time.
 */
const toRecord = (recorder: CrossBorderPerfRecorder): TimingRecord => ({
  fstime: recorder.fsTime,
  render: recorder.fsRenderTime,
  data: recorder.fsDataTime,
  init: recorder.initTime,
  t0: recorder.ucT0,
  t1: recorder.ucT1,
  isz: flag(window.__isZcache),
  isp: flag(recorder.prefetchTime > 0),
  istavrixp: recorder.isTavrixPrefetch,
  tavrixpsuc: recorder.tavrixPrefetchSuccess,
  pt: recorder.prefetchTime || unknownValue,
  isgatxp: flag(recorder.gatxPrefetch),
  bt: recorder.baseJsExecTime,
  et: recorder.requireEntryJsTime,
  zt: unknownValue,
  mt: recorder.fsModuleRequireTime,
  ft: unknownValue,
  fa: flag(recorder.hasFailApp),
  es: flag(window.__supportsES6),
  cb: flag(window.__useConsoleBridge),
  dm: navigator.deviceMemory ?? unknownValue,
  tpt: recorder.trackProcessTime,
  hrt: positiveOrUnknown(window.__hydrateRenderTime),
  istavrix: recorder.isTavrix,
  isnsr: flag(document.querySelector(".client-ssr-page")?.children.length),
  isssr: recorder.isSsr,
  srendert: recorder.serverRenderTime,
  ssrt: recorder.ssrTime,
  docToFsTime: recorder.docToFsTime,
  dl: recorder.deviceLevel,
  pssrrht: recorder.parallelSsrRenderTime,
  pssrt: recorder.parallelSsrTime,
  cacheLoadTime: window.cacheHtmlRenderTime ?? unknownValue,
  // An element with the id "snapshot" is a member of the window too.
  snapshot: flag(window.snapshot === true),
});
