/*
 * Holds the tracker instance that pages and plugins talk to: it merges options, turns messages and
 * errors into records, and switches error capture on and off. The constructor copies the options
 * onto the instance, `install` starts capture and runs queued plugins, and `log` hands a copied
 * record to the pipeline. Records that lack required fields wait until `config` supplies them.
 * Options are also shared through a global on the window, from which the next instance fills its
 * gaps.
 */
import type {
  ErrorTracker,
  TrackerOptions,
  TrackerPlugin,
  TrackerRecord,
} from "../../platform/contracts/error-tracker";
import { attempt } from "../../shared/guarded";
import { globalScope } from "../../shared/runtime";
import { asRecord, isObject } from "../../shared/values/objects";
import type { TrackerBuild } from "./builds";
import { captureErrors } from "./capture";
import { loadHotPatch } from "./hot-patch";
import { fillMissing, hasDocument, watchPointer } from "./page-context";
import { processRecord, releaseHeldRecords } from "./pipeline";
import { recordCodes } from "./record-codes";
import { stackDigest } from "./stack-digest";
import { logRoot } from "./transport";

declare global {
  interface Window {
    /** The options of the last instance, which the next one inherits. */
    __trackerOptions?: TrackerOptions;
  }
}

/** What holds for all instances of one copy of the script. */
interface ScriptState {
  build: TrackerBuild;
  loadedAt: number;
  /** The `onerror` that the first install found, perhaps another reporter's. Later instances replace each other's. */
  earlierErrorHook?: OnErrorEventHandler;
}

/**
 * The tag comparison recognises errors from another realm, such as an iframe, which `instanceof`
 * misses.
 */
const isError = (value: unknown) => value instanceof Error || {}.toString.call(value) === "[object Error]";

/** An instance has its options as members, where `config` and page code change them. */
export type Tracker = TrackerCore & TrackerOptions;

export class TrackerCore implements ErrorTracker {
  [option: string]: unknown;
  /**
   * `declare` creates no member at runtime. A real field could exist as undefined, and the
   * constructor's `name in this` test would then skip the page's `pid`.
   */
  declare pid?: string;
  declare PATCH_VERSION?: string;
  VERSION: string;
  _script: ScriptState;
  /** The object that the page passed. */
  _userOptions: TrackerOptions;
  _acceptedIds = new Set<string>();
  _acceptedCount = 0;
  /** They wait for the required fields. */
  _heldRecords: TrackerRecord[] = [];
  _pointerPosition = "0,0";
  _queuedPlugins: NonNullable<TrackerOptions["plugins"]>;
  /** Set while the instance is installed. */
  _stopCapture: (() => void) | undefined;

  constructor(script: ScriptState, options: TrackerOptions) {
    this._script = script;
    this._userOptions = options;
    this.VERSION = script.build.version;
    if (options.hotPatch && hasDocument() && !options.isNatyx) attempt(() => loadHotPatch(this));
    // Must run before the options are copied to the instance, since it adds the inherited ones to
    // the same object. With `global: false` the instance neither inherits options nor passes its
    // own on.
    if (options.global !== false) {
      globalScope.__trackerOptions = fillMissing(options, asRecord(globalScope.__trackerOptions));
    }
    // An option named like an existing member, such as `log`, is skipped and so can't replace a
    // method.
    for (const [name, value] of Object.entries(options)) if (!(name in this)) this[name] = value;
    fillMissing(this, { oncePerSession: true, resourceError: true, useSendBeacon: true });
    // A copy, because the queue is later emptied and extended, which must not change the page's
    // array.
    this._queuedPlugins = [...(options.plugins || [])];
    this.debug ||= !!globalScope.location?.search?.includes("trevikTrackerDebug=true");
    this._notice("已开启 debug 模式，请勿在生产环境使用");
    if (hasDocument()) {
      watchPointer((position) => {
        this._pointerPosition = position;
      });
    }
  }

  log(message: unknown, extra?: TrackerRecord) {
    attempt(
      () => {
        // Copied so that the pipeline doesn't work on the caller's object. When the message is an
        // object, `extra` isn't used.
        const record = isObject(message)
          ? { ...message }
          : fillMissing({ ...extra }, { code: recordCodes.scriptError, msg: message });
        processRecord(this, record);
      },
      (error) => this._notice(error),
    );
  }

  logError(error: unknown, extra?: TrackerRecord) {
    if (!attempt(() => isError(error))) this.log(error, extra);
    else if (["c1", "c2", "c3"].some((name) => extra?.[name] !== undefined)) {
      // The stack digest fills these three fields and would overwrite the caller's values, so
      // nothing is sent.
      this._notice("使用 tracker.logError() 时不可再传入 c1,c2,c3 字段，请求未发送");
    } else this.log({ ...extra, msg: attempt(() => String(error)), ...stackDigest(error) });
  }

  logReq() {
    this._notice("logReq() 方法已经废弃，若有需要，请使用自定义打点方式( `tracker.log()` )监控接口错误。");
  }

  logPerf() {
    this._notice("logPerf() 方法已经废弃，若有需要，请使用自定义打点方式( `tracker.log()` )监控性能。");
  }

  config(first: string | TrackerOptions, second?: TrackerOptions) {
    const changes = typeof first === "string" ? Object.assign(second ?? {}, { pid: first }) : first;
    // Changes reach the live instance, the page's options and the global ones, so a later instance
    // inherits them too.
    for (const target of [this, this._userOptions, globalScope.__trackerOptions]) {
      if (isObject(target)) Object.assign(target, changes);
    }
    // Follows the assignments, because a held record may be waiting for a field that has just been
    // set.
    releaseHeldRecords(this);
    return this;
  }

  /**
   * Web-only builds run plugins once capture has started; the others run them first, even without
   * a document. Capture needs a `pid`, so a page that sets it later has to call this again. A
   * repeated call doesn't start a second capture.
   */
  install() {
    const { isWebOnly } = this._script.build;
    if (!isWebOnly) {
      this._runQueuedPlugins();
      this._notice("plugin 已加载");
    }
    if (!hasDocument()) this._notice(`当前为非 web 环境，不支持报错监听${isWebOnly ? "与插件使用" : ""}`);
    else if (this.pid && !this._stopCapture) {
      this._stopCapture = captureErrors(this);
      if (isWebOnly) this._runQueuedPlugins();
      this._notice(isWebOnly ? "onGlobalError 已开启，plugin 已加载" : "onGlobalError 已开启");
    }
    return this;
  }

  /** What plugins have wrapped stays wrapped. */
  uninstall() {
    // Plugins that were queued but haven't run are dropped.
    this._queuedPlugins = [];
    if (!hasDocument()) this._notice("当前为非 web 环境，不支持监听事件移除与状态重置");
    else {
      this._stopCapture?.();
      this._stopCapture = undefined;
      this._acceptedIds.clear();
      this._notice("onGlobalError 已关闭");
    }
    return this;
  }

  /**
   * Runs the plugin at once while the instance is installed; otherwise it waits in the queue for
   * an install.
   */
  addPlugin(plugin: TrackerPlugin, ...options: unknown[]) {
    if (this._script.build.isWebOnly && !hasDocument()) this._notice("当前为非 web 环境，不支持插件使用");
    else if (this._stopCapture && typeof plugin === "function") plugin(this, ...options);
    else this._queuedPlugins.push([plugin, ...options]);
    return this;
  }

  getFetchProtocol(): string {
    return logRoot(this);
  }

  captureMessage = this.log;
  captureException = this.logError;
  onGlobalError = this.install;
  offGlobalError = this.uninstall;

  _notice(message: unknown, ...details: unknown[]) {
    if (!this.debug) return;
    console.warn(`[Tracker Debug] ${message}`, ...(this._script.build.printsDetails ? details : []));
  }

  /** A plugin whose script didn't load, or that throws, keeps neither the others nor the handlers from running. */
  _runQueuedPlugins() {
    // `splice(0)` empties the queue before the first plugin runs, so another install doesn't run
    // them twice. The last one queued runs first: a, b, c run as c, b, a.
    for (const entry of this._queuedPlugins.splice(0).reverse()) {
      attempt(
        () => {
          const [plugin, ...options] = entry;
          plugin?.(this, ...options);
        },
        (error) => this._notice(error),
      );
    }
  }
}
