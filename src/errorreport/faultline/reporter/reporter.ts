import { attempt } from "../../../shared/guarded";
import { asArray, isPlainObject } from "../../../shared/objects";
import { oneIn } from "../../../shared/reporting/sampling";
import { isDebug, print, printInDebug, quietly } from "../core/debug";
import { isSet, type LogRecord, withoutEmpty } from "../core/log-record";
import {
  broadcast,
  build,
  changeMode,
  commonFields,
  getSDKVersion,
  mode,
  now,
  store,
  subscribe,
} from "../core/page-state";
import { readSampling } from "../core/sampling";
import { stringify, transmit } from "../core/senders";
import { sendSoon } from "../core/unload";
import { caughtErrorRecord } from "../errors/error-records";
import { getPageOverview } from "../fields/page-overview";
import { markPerformance, measurePerformance } from "../page-view/performance-marks";
import { applyFilters, type ErrorFilter } from "./error-filters";
import { isValid } from "./validation";

type Callback = (result: unknown) => void;

const defaultMaxLogCount = 20;

/** For records without a sampling of their own: one in N, or below 1 a share. */
const defaultSampling = { push: 100, error: 1, perf: 0.1, gatx: 0.01, custom: 0.01, analysis: 4 };

/** Decided once a page, for all its analysis records. */
let isAnalysisSampled: boolean | undefined;

/** Sends records of one configuration. The page's own is `Faultline2`; others are made with its `constructor`. */
export class Reporter {
  declare version: string;
  declare _config: LogRecord;
  declare _debug: boolean;
  /** How many records it has sent, or is about to send. */
  declare _pushed_num: number;
  declare _filters: ErrorFilter[];
  declare _anaSampling: unknown;
  /** Takes the page's analysis records, in builds that send them in batches. */
  declare seqLog?: (record: LogRecord | string) => void;
  declare _enableFSP?: () => boolean;

  constructor(config?: LogRecord) {
    this.version = getSDKVersion();
    this._config = {
      ...commonFields,
      sampling: defaultSampling.push,
      maxLogCount: defaultMaxLogCount,
      noPostAtIOS: false,
      v: this.version,
      ...config,
    };
    this._debug = isDebug();
    this._filters = [];
    this._anaSampling = this._config.anaSampling;
    this._pushed_num = 0;
    changeMode(this._config.mode);
  }

  // Sending, and the configuration

  /** Takes a record, or a value that was thrown. */
  push(value?: unknown, atUnload?: boolean) {
    quietly(() => {
      if (!value || mode === "PRELOAD") return;
      const own = isPlainObject(value) ? value : caughtErrorRecord(value);
      const record = withoutEmpty(
        applyFilters(this._filters, { ...this._config, ...own, ...build.pushFields() }),
      );
      if (!this._isBelowLimit(record)) return;
      const sampling = readSampling(record.sampling);
      record.sampling = sampling;
      const isPageView = record.msg === "__PV" && record.type === "pv";
      if (!isPageView && !this._debug && !oneIn(sampling)) return;
      this._pushed_num++;
      sendSoon(() => {
        if (record.type !== "pv") record.overview ||= getPageOverview();
        const query = stringify(record);
        if (this._debug) print("log", record);
        broadcast("faultline:watch", record);
        transmit(record, query, atUnload);
      });
    });
  }

  /** Also asked before an error is parsed: errors can come by the thousand, and each costs time. */
  _isBelowLimit({ maxLogCount = defaultMaxLogCount } = this._config) {
    return this._pushed_num < Number(maxLogCount);
  }

  log(message?: unknown, type?: unknown) {
    if (message && type) this.push({ message, type });
  }

  config(options?: LogRecord) {
    if (options?.sampling) this._config.sampling = options.sampling;
  }

  setConfig(options?: unknown) {
    if (isPlainObject(options)) Object.assign(this._config, options);
  }

  getConfig(key: string) {
    return this._config[key];
  }

  setJsErrorFilters(filters: ErrorFilter | ErrorFilter[]) {
    this._filters = Array.isArray(filters) ? filters : [filters];
  }

  /** Passes the callback every record that is sent. */
  watch(callback: (record: LogRecord) => void) {
    subscribe("faultline:watch", callback);
  }

  // Typed reports

  reportError(record: unknown) {
    if (!isValid("reportError", record, "message")) return;
    this.push(withType(record, "error", this._config.sampling, defaultSampling.error));
  }

  reportPerf(record: unknown) {
    if (!isValid("reportPerf", record, "message")) return;
    this.push(withType(record, "perf", this._config.p_sampling, defaultSampling.perf));
  }

  reportGatx(record: unknown) {
    if (!isValid("reportGatx", record, "message", "success") || !record.api) return;
    this.push(withType(record, "gatx_perf", defaultSampling.gatx));
  }

  // Business records, which go to one or more channels, called modes

  reportCustom(record: LogRecord, callback?: Callback) {
    reportInModes(this, "custom", record, callback);
  }

  reportAnalysis(record: LogRecord, callback?: Callback) {
    reportInModes(this, "analysis", record, callback);
  }

  /** Pages call it by this spelling. */
  reportBussiness(modes: unknown, record: unknown, callback?: Callback) {
    if (!asArray(modes).length) printInDebug("上报业务埋点，必须指明上报模式，mode参数缺失！");
    for (const mode of asArray(modes)) {
      if (mode === "custom") this.pureReportCustom(record);
      if (mode === "analysis") this.pureReportAnalysis(record);
      if (mode === "quenlo") this.pureReportQuenlo(record, callback);
    }
  }

  pureReportCustom(record: unknown) {
    if (!isValid("reportCustom", record, "code", "message")) return;
    this.push(withType({ ...record }, "manual", defaultSampling.custom));
  }

  pureReportAnalysis(record: unknown) {
    if (!isValid("reportAnalysis", record, "code")) return;
    if (isAnalysisSampled === undefined) {
      this._anaSampling = this._config.anaSampling || this._anaSampling || defaultSampling.analysis;
      isAnalysisSampled = this._debug || oneIn(readSampling(this._anaSampling));
    }
    if (isAnalysisSampled) this.seqLog?.({ ...record, type: "task" });
  }

  // The app's native logs: not connected yet, so these behave everywhere as they do outside the app

  pureReportQuenlo(_: unknown, callback?: Callback) {
    callback?.(null);
  }
  closeQuenlo() {}
  reportQuenlo() {}
  putQuenlo() {}

  // The page's mode

  setMode(mode?: string) {
    this._config.mode = mode;
    changeMode(mode);
  }

  getMode() {
    return mode;
  }

  // What goes into the page-view record

  set(key: string, value: unknown) {
    if (key) store[key] = value;
  }

  /** With "interactive" the page says that it is usable from now on. */
  trigger(name: string) {
    if (name === "interactive") store.interactive = now();
  }

  markPerformance(name: string, time?: number) {
    markPerformance(name, time);
  }

  updatePerformanceMark(name: string, time?: number) {
    markPerformance(name, time);
  }

  measurePerformance(name: string, startMark?: string, endMark?: string) {
    measurePerformance(name, startMark, endMark);
  }

  /** Does nothing; older pages still call it. */
  performanceMark() {}

  enableFSP() {
    return !!this._enableFSP?.();
  }
}

/** Sets the record's type and, unless it has a sampling of its own, the first of the fallbacks that is set. */
function withType(record: LogRecord, type: string, ...samplingFallbacks: unknown[]) {
  record.type = type;
  record.sampling = [record.sampling, ...samplingFallbacks].find(isSet);
  return record;
}

/** A record can name its modes itself, in an array `mode`. */
function reportInModes(reporter: Reporter, defaultMode: string, original: LogRecord, callback?: Callback) {
  attempt(
    () => {
      const record = { ...original };
      const ownModes = asArray(record.mode);
      if (ownModes.length) delete record.mode;
      reporter.reportBussiness(ownModes.length ? ownModes : [defaultMode], record, callback);
    },
    (error) => print("error", error),
  );
}
