import { oneIn } from "../../shared/reporting/sampling";
import { caughtRecord } from "./caught-errors";
import { sendSoon } from "./leaving";
import { getPageOverview } from "./page-overview";
import { broadcast, build, changeMode, mode, now, pageValues, store, subscribe } from "./page-state";
import { markPerformance, measurePerformance } from "./performance-marks";
import { complain, isDebug, quietly, say } from "./quietly";
import { readSampling } from "./read-sampling";
import { type LogRecord, stringify, transmit, withoutEmpty } from "./senders";
import { kindOf } from "./value-text";

type ErrorFilter = (record: LogRecord) => unknown;
type Callback = (answer?: any) => void;

const usualLimit = 20;

/** One decision a page: do its analysis records count? */
let analysisDecision: boolean | undefined;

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
    const { version } = build;
    this.version = version;
    const defaults = { sampling: 100, maxLogCount: usualLimit, noPostAtIOS: false, v: version };
    this._config = { ...pageValues, ...defaults, ...config };
    this._debug = isDebug();
    this._filters = [];
    this._anaSampling = this._config.anaSampling;
    this._pushed_num = 0;
    changeMode(this._config.mode);
  }

  push(given?: any, atUnload?: boolean) {
    quietly(() => {
      if (!given || mode === "PRELOAD") return;
      const own = kindOf(given) === "Object" ? given : caughtRecord(given);
      const record = withoutEmpty(
        passFilters(this._filters, { ...this._config, ...own, ...build.momentFields() }),
      );
      if (!this._hasRoom(record)) return;
      record.sampling = readSampling(record.sampling);
      const isPageView = record.msg === "__PV" && record.type === "pv";
      if (!isPageView && !this._debug && !oneIn(record.sampling)) return;
      this._pushed_num++;
      sendSoon(() => {
        if (record.type !== "pv") record.overview ||= getPageOverview();
        const query = stringify(record);
        if (this._debug) say("log", record);
        broadcast("faultline:watch", record);
        transmit(record, query, atUnload);
      });
    });
  }

  /** Would an error's record still be looked at? Errors can come by the thousand, and each costs time to describe. */
  _hasRoom({ maxLogCount = usualLimit } = this._config) {
    return this._pushed_num < maxLogCount;
  }

  log(message?: unknown, type?: unknown) {
    if (message && type) this.push({ message, type });
  }

  reportError(record: LogRecord) {
    const { sampling = 1 } = this._config;
    if (!isFaulty("reportError", record, "message")) this.pushAs("error", record, sampling);
  }

  reportPerf(record: LogRecord) {
    const { p_sampling = 0.1 } = this._config;
    if (!isFaulty("reportPerf", record, "message")) this.pushAs("perf", record, p_sampling);
  }

  reportGatx(record: LogRecord) {
    if (isFaulty("reportGatx", record, "message", "success") || !record.api) return;
    this.pushAs("gatx_perf", record, 0.01);
  }

  private pushAs(type: string, record: LogRecord, sampling: unknown) {
    record.type = type;
    if (record.sampling === undefined) record.sampling = sampling;
    this.push(record);
  }

  reportCustom(record: LogRecord, callback?: Callback) {
    this.reportInModes(["custom"], record, callback);
  }

  reportAnalysis(record: LogRecord, callback?: Callback) {
    this.reportInModes(["analysis"], record, callback);
  }

  /** A record can name its modes itself. */
  private reportInModes(modes: string[], given: LogRecord, callback?: Callback) {
    try {
      const record = { ...given };
      const { mode } = record;
      if (Array.isArray(mode) && mode.length) {
        modes = mode;
        delete record.mode;
      }
      this.reportBussiness(modes, record, callback);
    } catch (error) {
      say("error", error);
    }
  }

  reportBussiness(modes: string[], record: LogRecord, callback?: Callback) {
    const isUnclear = !Array.isArray(modes) || !modes.length;
    if (complain(isUnclear && "上报业务埋点，必须指明上报模式，mode参数缺失！")) return;
    for (const mode of modes) {
      if (mode === "custom") this.pureReportCustom(record);
      if (mode === "analysis") this.pureReportAnalysis(record);
      if (mode === "quenlo") this.pureReportQuenlo(record, callback);
    }
  }

  pureReportCustom(record: LogRecord) {
    if (!isFaulty("reportCustom", record, "code", "message")) this.pushAs("manual", { ...record }, 0.01);
  }

  pureReportAnalysis(record: LogRecord) {
    if (isFaulty("reportAnalysis", record, "code")) return;
    if (analysisDecision === undefined) {
      this._anaSampling = this._config.anaSampling || this._anaSampling || 4;
      analysisDecision = this._debug || oneIn(readSampling(this._anaSampling));
    }
    if (analysisDecision && this.seqLog) this.seqLog({ ...record, type: "task" });
  }

  // The marketplace's app keeps logs of its own. This build has no part in them and answers as outside the app.
  pureReportQuenlo(_: LogRecord, callback?: Callback) {
    if (callback) callback(null);
  }
  closeQuenlo() {}
  reportQuenlo() {}

  /** Older pages still call these two; what they did is gone. */
  putQuenlo() {}
  performanceMark() {}

  /** Records of errors for which a filter says yes count as ordinary custom records. */
  setJsErrorFilters(filters: ErrorFilter | ErrorFilter[]) {
    this._filters = Array.isArray(filters) ? filters : [filters];
  }

  config(settings?: LogRecord) {
    const { sampling } = settings || {};
    if (sampling) this._config.sampling = sampling;
  }

  setConfig(settings?: LogRecord) {
    if (kindOf(settings) === "Object") Object.assign(this._config, settings);
  }

  getConfig(key: string) {
    return this._config[key];
  }

  setMode(mode?: string) {
    this._config.mode = mode;
    changeMode(mode);
  }

  getMode() {
    return mode;
  }

  set(key: string, value: unknown) {
    if (key) store[key] = value;
  }

  /** The page says that visitors can use it from now on. */
  trigger(name: string) {
    if (name === "interactive") store.interactive = now();
  }

  /** Shows the callback every record that is sent. */
  watch(callback: (record: LogRecord) => void) {
    subscribe("faultline:watch", callback);
  }

  markPerformance(name: string, time?: number) {
    markPerformance(name, time);
  }

  updatePerformanceMark(name: string, time?: number) {
    markPerformance(name, time);
  }

  measurePerformance(name: string, start?: string, end?: string) {
    measurePerformance(name, start, end);
  }

  enableFSP() {
    return !!this._enableFSP && this._enableFSP();
  }
}

/** An error for which a filter says yes becomes an ordinary record of the page. */
function passFilters(filters: ErrorFilter[], record: LogRecord) {
  const message = record.message || record.msg;
  const isKnown = (filter: ErrorFilter) => quietly(() => filter({ ...record, message }));
  if (record.type === "error" && filters.some(isKnown)) {
    record.type = "manual";
    record.code = "bypass-error-validator-check-true";
  }
  return record;
}

/** In debug mode tells what a record lacks. `success` may have any value. */
function isFaulty(operation: string, record: any, ...needed: string[]) {
  const isObject = !!record && typeof record === "object";
  return complain(
    !record && `${operation}：需要传入参数`,
    !isObject && `${operation}：传入参数需要为Object`,
    ...needed.map((name) => {
      const isThere = isObject && (record[name] || (name === "success" && name in record));
      return !isThere && `${operation}：${name}字段为必填字段`;
    }),
  );
}
