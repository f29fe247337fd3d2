/*
 * Passes the timing record on to the app's performance tracing in two steps: first properties that
 * describe how the page was made, then, after a short delay, its stages as points in time.
 * `traceToContainer` and `traceEarlier` share the basic values; the first adds further names and
 * the edge renderer's data, the second the names with a page suffix. Both do nothing outside the
 * marketplace's app or without a known navigation start.
 */
import { callBridge } from "../../../shared/apps/call-bridge";
import { delay } from "../../../shared/async/with-timeout";
import { streamRenderHost } from "../../../shared/settings/channel-pages";
import { asRecord, asString, isObject, type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { parseJson } from "../../../shared/values/parse-json";
import { isTAVRIX } from "../../page-helpers/bottom-distance";
import { isFromAggregation } from "../../shared/tavrix";
import { flag, type Stamps, type TimingRecord } from "../first-screen-record";

declare global {
  interface Window {
    // Written by the edge renderer: its trace id, and the times of its stages as JSON.
    __traceId?: string;
    $er_p?: string;
  }
}

const stageDelayMs = 200;
const earlierStageDelayMs = 300;
/**
 * The stages that are copied from the edge renderer's JSON; others in it are not sent as stages.
 */
const edgeStages = [
  "startProcess",
  "afterGlobalSwitch",
  "beforeLayoutReq",
  "afterLayoutReq",
  "beforeGatewayFetch",
  "afterGatewayFetch",
  "afterGatewayPipe",
];

const ignore = () => {};

export const inMarketplaceApp = () => /OrvqApp\(VNDQ/i.test(navigator.userAgent);
/**
 * Stages are counted from the navigation start, so an unknown one, -1, rules out a trace.
 */
const canTrace = (stamps: Stamps) =>
  window.Breezel?.isAvailable && stamps.navigationStartTime >= 0 && inMarketplaceApp();

/** Hands the record's flags, and then the first screen's times, to the app's performance tracing. */
export async function traceToContainer(record: TimingRecord, stamps: Stamps) {
  // This trace runs unless the page refuses it, whereas `traceEarlier` runs only if the page asks
  // for it.
  if (window.$mosaiko?.customConfig?.useTracelog === "false" || !canTrace(stamps)) return;
  const parsed = parseJson(window.$er_p);
  // JSON that isn't an object counts as absent, and the edge fields are left out.
  const edge = isObject(parsed) ? parsed : undefined;
  // Changes the caller's record, and before the first `await`, so `erStage` is there as soon as
  // the call has returned its promise.
  if (edge) Object.assign(record, { erStage: edge });
  // If this interface lacks one of the two methods, that step alone falls back to the bridge.
  const tracing = isTAVRIX() && isFromAggregation() ? window.tavrix?.performance : undefined;

  const property = allProperties(record, stamps, edge);
  if (tracing?.onProperty) tracing.onProperty({ property }, ignore, ignore);
  else callBridge("BZQPerformance", "onProperty", { property });
  await delay(stageDelayMs);
  // Built after the delay, so changes to the record or the stamps in the meantime show in the
  // stages, but not in the properties.
  const stage = allStages(record, stamps, edge);
  if (tracing?.onStage) tracing.onStage({ stage }, ignore, ignore);
  else callBridge("BZQPerformance", "onStage", { stage });
}

/** The earlier build's trace; resolves to whether it ran. */
export async function traceEarlier(record: TimingRecord, stamps: Stamps) {
  if (!window.$mosaiko?.customConfig?.useTracelog || !canTrace(stamps)) return false;
  callBridge("BZQPerformance", "onProperty", { property: withPageSuffix(basicProperties(record, stamps)) });
  await delay(earlierStageDelayMs);
  callBridge("BZQPerformance", "onStage", { stage: withPageSuffix(basicStages(record, stamps)) });
  return true;
}

/** The pages of one progressive container share a trace; those that ask for it also get names of their own. */
function withPageSuffix(values: UnknownRecord) {
  const { campaignPageId: id, customConfig } = window.$mosaiko ?? {};
  const { suffixIds = "" } = asRecord(customConfig?.tracelogCfg);
  if (isTAVRIX() && id && String(suffixIds).includes(id)) {
    // For the page "42", `hcFSP` is sent as `hcFSP_42` too. `Object.entries` has listed the names
    // before the loop adds any, so none gets the suffix twice.
    for (const [name, value] of Object.entries(values)) values[`${name}_${id}`] = value;
  }
  return values;
}

/**
 * `flag` turns fields that the record lacks into 0. `hcFSP` is a point in time: a start of 1000
 * and a `vtime` of 800 give 1800.
 */
const basicProperties = (record: TimingRecord, { navigationStartTime }: Stamps) => ({
  isFinished: true,
  hcIsPrender: flag(record.isprr),
  hcIsPrenderSnap: flag(record.prrdom),
  hcIsSSR: record.isDSsr || record.isPSsr,
  hcIsPrefetch: record.isp,
  hcPageSpmB: window.$mosaiko?.spmb,
  hcIsZcache: record.isz,
  hcIsGatxPrefetch: flag(record.ptype === "m"),
  hcFSP: navigationStartTime + Number(record.vtime),
  process: "com.vendaro.vendaro",
});

function allProperties(record: TimingRecord, stamps: Stamps, edge?: UnknownRecord) {
  const basic = basicProperties(record, stamps);
  // Markup from the server counts as "ssr" whether it came with the document or with the data; the
  // streaming host overrides both names.
  const ownStrategy = basic.hcIsSSR ? "ssr" : "csr";
  return {
    ...basic,
    hcSpmAB: entrySpm(),
    traceId: window.__traceId ?? "",
    feat_preRender: { matchCount: basic.hcIsPrender },
    feat_dataPrefetch: { matchCount: basic.hcIsGatxPrefetch },
    feat_zcache: { matchCount: basic.hcIsZcache },
    feat_preRenderSnap: { matchCount: basic.hcIsPrenderSnap },
    feat_ssr: { matchCount: basic.hcIsSSR },
    renderStrategy: location.host === streamRenderHost ? "streamSsr" : ownStrategy,
    ...(edge && {
      layout_cache_hit: { matchCount: edge.layoutCacheHit || 0 },
      skeleton_cache_hit: { matchCount: edge.skeletonCdnCacheHit || edge.skeletonLruCacheHit || 0 },
    }),
  };
}

/** Site and page of the position from which the visitor came. */
function entrySpm() {
  // Only what precedes a slash is kept, so "a.b/123.0.0" gives "a.b". An empty code gives "0.0".
  const [a, b] = asString(valueAt(window.tallyx, "_$", "spm", "spm_url"))
    .split(".")
    .map((part) => part.split("/")[0]);
  return `${a || 0}.${b || 0}${isFromAggregation() ? "_syjhc" : ""}`;
}

/**
 * The record holds durations, but the trace takes epoch times, so each is added to the start: 1000
 * and an `fstime` of 1100 give 2100. `Number` is needed because the record's values may be
 * strings.
 */
function basicStages(record: TimingRecord, stamps: Stamps) {
  const start = stamps.navigationStartTime;
  const painted = start + Number(record.fstime);
  return {
    navStart: start,
    t0: start + Number(record.t0),
    fsDataStart: stamps.pageDataBeforeFirstScreen,
    fsDataEnd: stamps.pageDataAfterFirstScreen,
    modJsReq: stamps.afterModuleLoader,
    hcVisibleTime: start + Number(record.vtime),
    fsp: painted,
    firstScreenPaint: painted,
  };
}

function allStages(record: TimingRecord, stamps: Stamps, edge?: UnknownRecord) {
  const basic = basicStages(record, stamps);
  // The same times again under further names, so a change to a basic stage carries over to its
  // double.
  const stages: UnknownRecord = {
    ...basic,
    dataFetchStart: basic.fsDataStart,
    dataFetchEnd: basic.fsDataEnd,
    moduleRenderEnd: basic.modJsReq,
    interactive: basic.fsp,
  };
  if (!edge) return stages;
  // "startProcess" becomes `ER_startProcess`; a stage that the JSON lacks is undefined. The
  // shell's own marks are added only together with these.
  for (const name of edgeStages) stages[`ER_${name}`] = edge[name];
  return {
    ...stages,
    H5_ttfb: window.docStartTime,
    H5_beforeInitData: window.beforeInitData,
    H5_beforeDynamicSSRTime: window.beforeDynamicSSRTime,
  };
}
