/*
 * Turns what a page reports into records and hands them to remoteLog. Page views, clicks and
 * exposures pass their before hooks first, and a hook that returns false ends the operation with
 * no record and no after hooks. Some operations reach remoteLog through call, which holds the
 * record until the tracker is ready, while click, expo and calc invoke it directly. The build
 * decides whether content and extra page ids are handled.
 */
import { asArray, asRecord, asString, copyOf, type UnknownRecord } from "../../../../shared/values/objects";
import type { Build } from "../builds";
import { isStopped, runAfterHooks } from "../core/hooks";
import { pageParam } from "../core/page-params";
import { warnDeprecated } from "../core/values";
import type { BehaviourTracker, LogOperations, LogRecord, Methods } from "../types";
import { contentOfParams } from "./content";
import { pageSpm, withPageSpm } from "./spm";

/** The operations that make records. Before hooks may change what they are given, so it is read after them. */
export const logOperations = (build: Build): Methods<LogOperations> => ({
  logPv(given) {
    const params = copyOf(given);
    if (isStopped(this, "logPv", params)) return;
    const { pageSeedId } = this.seedIdCfg;
    this.call("remoteLog", {
      seedId: pageSeedId,
      actionId: pageSeedId,
      spmId: pageSpm(this),
      param1: this.url,
      param2: "",
      param3: "",
      param4: { cityid: pageParam("cityId"), ...params },
    });
    runAfterHooks(this, "logPv", params);
  },

  report(page) {
    const { spmId, params } = asRecord(page);
    // "a1.b2.c3" gives a1 and b2, and the rest is ignored. With fewer than two parts the page
    // keeps the position it had.
    const [spmAPos, spmBPos] = asString(spmId).split(".");
    if (spmAPos && spmBPos) this.set({ spmAPos, spmBPos });
    // set merges these into mdata, so they also reach the records that come after this page view.
    this.set({ mdata: params });
    this.call("logPv");
  },
  pageState(state) {
    this.set({ state });
    this.call("logPv");
  },
  setPageState(state) {
    this.pageState(state);
  },
  pageName(name) {
    warnDeprecated("已废弃");
    this.set({ name });
  },

  click(spmId, extra, options) {
    const click = { spmId: spmId ?? "", extra: copyOf(extra), options: copyOf(options) };
    if (isStopped(this, "click", click)) return;
    const params = copyOf(click.extra);
    // Read before the delete below, which keeps the list itself out of the logged parameters.
    const extraPageIds = build.tracksContent ? asArray(params.extraSpmIds) : [];
    if (build.tracksContent) {
      delete params.extraSpmIds;
      // The content found in the parameters comes last, so it replaces a param5 that the caller
      // passed in the options.
      click.options = { ...click.options, ...contentOfParams(this, params) };
    }
    // "a.b.c.d:buy" logs the spm a.b.c.d and the seedDesc buy. Text after a second colon is
    // dropped.
    const [spm, seedDesc] = asString(click.spmId).split(":");
    const record = {
      param1: this.url,
      param2: spm,
      param4: { ...(seedDesc && { seedDesc }), ...prefixed(this, params) },
      seedId: this.seedIdCfg.clkSeedId,
      actionId: "clicked",
      spmId: spm,
      ...click.options,
    };
    this.set({ lastClkSpm: asString(click.spmId) });
    this.remoteLog(record);
    // One more record for each extra id, alike except for extraPageId: two ids make three records
    // in all.
    for (const extraPageId of extraPageIds) this.remoteLog({ ...record, extraPageId });
    runAfterHooks(this, "click", click);
  },

  expo(spmId, offset, extra, options) {
    const exposure = {
      spmId: spmId ?? "",
      offset: offset || "up",
      extra: copyOf(extra),
      ...(build.tracksContent && { options: copyOf(options) }),
    };
    if (isStopped(this, "expo", exposure)) return;
    const spm = asString(exposure.spmId);
    // False marks an spm that was already logged, and an unknown one is undefined and passes. The
    // mark is set after the hooks, so an exposure that a hook stopped can still be logged later.
    if (this.expoObj[spm] === false) {
      console.warn("该埋点已经曝光过了");
      return;
    }
    if (this.expoOnce) this.expoObj[spm] = false;
    this.remoteLog({
      param1: this.url,
      param2: spm,
      param3: exposure.offset,
      param4: prefixed(this, exposure.extra),
      seedId: this.seedIdCfg.expoSeedId,
      actionId: "exposure",
      spmId: spm,
      ...(build.tracksContent && { ...exposure.options, ...contentOfParams(this, asRecord(exposure.extra)) }),
    });
    runAfterHooks(this, "expo", exposure);
  },

  calc(seed, value, extra) {
    warnDeprecated("calc 已废弃");
    this.remoteLog({
      param1: this.url,
      param2: seed,
      param3: value,
      param4: prefixed(this, extra),
      seedId: this.seedIdCfg.calcSeedId,
      actionId: "timestamp",
    });
  },

  info(given) {
    const options = asRecord(given);
    if (options.seedId || options.spmId) this.call("remoteLog", customRecord(this, build, options));
    else console.warn("请填入埋点seedId或spmId");
  },
  error(options) {
    // The fixed type and actionId come last, so the caller's options can't replace them.
    this.info({ ...asRecord(options), type: "error", actionId: "exception" });
  },
});

function prefixed({ paramPrefix }: BehaviourTracker, extra: unknown) {
  const params: UnknownRecord = {};
  // With a prefix of "x_", id becomes x_id, while x_id stays as it is and isn't prefixed twice.
  for (const [key, value] of Object.entries(asRecord(extra)))
    params[key.startsWith(paramPrefix) ? key : paramPrefix + key] = value;
  return params;
}

function customRecord(tracker: BehaviourTracker, build: Build, options: UnknownRecord) {
  const { ucId, seedId, actionId, type, params, timeKey } = options;
  const spm = asString(options.spmId || options.spmid);
  // A copy, because params and consume are added to it below and the caller's mdata should not
  // gain them.
  const param4 = copyOf(options.mdata);
  const record: LogRecord = {
    ucId,
    seedId,
    spmId: build.tracksContent && spm.startsWith("c") ? withPageSpm(tracker, spm) : spm,
    actionId,
    logLevel: options.logLevel || tracker.logLevel,
    param4,
  };
  if (type) record.type = type;
  if (Array.isArray(params) && params.length) {
    // An array fills the numbered parameters: ["a"] gives param1 "a" and leaves the other two
    // empty. An object is merged into param4 instead.
    const [param1 = "", param2 = "", param3 = ""]: unknown[] = params;
    Object.assign(record, { param1, param2, param3 });
  } else Object.assign(param4, asRecord(params));
  // Also ends the timer, so a second record with the same timeKey has no consume. Without a timer
  // the result is "", which fails both tests below; a real 0 is logged only if the build wants it.
  const elapsedMs = tracker.timeEnd(asString(timeKey));
  if (elapsedMs || (elapsedMs === 0 && build.reportsZeroTime)) param4.consume = elapsedMs;
  return record;
}
