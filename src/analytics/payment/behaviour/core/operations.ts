/*
 * Gives the tracker its general operations, which run with the tracker as their this. Commands
 * enter through call, which queues them until the tracker is ready and then finds the method by
 * name. Settings go through set, so its hooks see them before they land on the tracker. The run
 * operation and the last plugin's done each set a flag before they announce an event, because the
 * readiness listeners read those flags at once.
 */
import { whenParsed } from "../../../../shared/async/page-ready";
import { attempt } from "../../../../shared/guarded";
import { asArray, asRecord, asString, copyOf, hasOwn, isObject } from "../../../../shared/values/objects";
import { pageId } from "../records/identity";
import type { BehaviourTracker, CoreOperations, Methods } from "../types";
import { checkHook, runBeforeHooks, runHook } from "./hooks";
import { announce } from "./readiness";
import { definedMembers, warnDeprecated } from "./values";

export const coreOperations: Methods<CoreOperations> = {
  call(name, ...args) {
    // Marked even if the command is about to be queued: a queued run waits for readiness, which
    // itself needs started.
    if (name === "run" || name === "start") this.set({ started: true });
    if (!this.ready) {
      this.apiCashList.push([name, ...args]);
      return undefined;
    }
    const method = hasOwn(this, name) && this[name];
    if (typeof method === "function") return method.apply(this, args.map(withCamelCaseIds));
    console.warn(`未找到方法：${asString(name)}`);
    return null;
  },

  set(settings) {
    if (!isObject(settings)) return;
    const changes = copyOf(settings);
    runBeforeHooks(this, "set", changes);
    if (changes.eventName) changes.eventType = changes.eventName;
    // Merged, not replaced: { a: 1 } followed by { b: 2 } leaves both. Anything but an object
    // turns into undefined, which definedMembers drops, so the old mdata stays.
    changes.mdata = isObject(changes.mdata) ? { ...this.mdata, ...changes.mdata } : undefined;
    Object.assign(this, definedMembers(changes));
  },
  get(key) {
    return key === "pageId" ? pageId(this) : this[key];
  },
  config(settings) {
    warnDeprecated("请使用 set 方法");
    this.set(settings);
  },

  before(name, hook) {
    checkHook(this._beforeHooks, name, hook);
    this._beforeHooks[name].push(hook);
  },
  after(name, hook) {
    checkHook(this._afterHooks, name, hook);
    // becomeReady runs the start hooks once, so one that is added later has to run here or it
    // would stay in the list unused.
    if (name === "start" && this.ready) runHook(this, hook);
    else this._afterHooks[name].push(hook);
  },

  run(settings) {
    this.set({ ...asRecord(settings), started: true });
    announce("PathloStart");
    if (this.autoLogPv) this.call("logPv");
  },
  start(settings) {
    this.run(settings);
  },
  onReady(callback) {
    if (typeof callback !== "function") return;
    if (this.ready) callback();
    else document.addEventListener("PathloOnReady", () => callback(), { once: true });
  },
  load(callback) {
    if (typeof callback === "function") whenParsed(callback);
  },

  loadPlugins(list) {
    const plugins = asArray(list);
    if (!plugins.length) return;
    // Stored before the first plugin runs, since a plugin may call done at once and done compares
    // its count with this list's length.
    this._plugins = plugins;
    for (const plugin of plugins) this.loadPlugin(plugin);
  },
  loadPlugin(pluginOrName) {
    const plugin = typeof pluginOrName === "string" ? window[`voduPathlo${pluginOrName}`] : pluginOrName;
    const done = pluginDone(this);
    // A plugin that is missing or broken must not keep the page from logging.
    if (typeof plugin !== "function") return done();
    attempt(
      () => plugin(this, done),
      (error) => {
        console.warn(error);
        done();
      },
    );
  },

  getSysInfo(key) {
    return asRecord(this.sysInfo)[key];
  },
  setSysInfo(info) {
    this.sysInfo = { ...this.sysInfo, ...asRecord(info) };
  },

  time(key) {
    if (key) this.timeMap[key] ??= Date.now();
  },
  timeEnd(key) {
    const startedAt = this.timeMap[key];
    delete this.timeMap[key];
    // Empty text means that no timer was running, which keeps that case apart from a real 0 ms.
    return startedAt === undefined ? "" : Date.now() - startedAt;
  },
};

/** One plugin's `done`, which counts once. */
function pluginDone(tracker: BehaviourTracker) {
  let isDone = false;
  return () => {
    if (isDone) return;
    isDone = true;
    if (++tracker._pluginLoadCnt !== tracker._plugins.length) return;
    tracker.set({ pluginReady: true });
    announce("PathloPluginReady");
  };
}

/** Pages also write `spmid`, `seedid` and `ucid`. */
function withCamelCaseIds(argument: unknown) {
  let normalized = argument;
  for (const key of ["spmId", "seedId", "ucId"]) {
    // { spmid: "a.b" } becomes { spmid: "a.b", spmId: "a.b" } in a new object. A lower-case value
    // replaces a camel-case one given beside it.
    const value = asRecord(argument)[key.toLowerCase()];
    if (value) normalized = { ...asRecord(normalized), [key]: value };
  }
  return normalized;
}
