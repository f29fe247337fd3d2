import { oneIn } from "../../../shared/reporting/sampling";
import { isPlainObject } from "../../../shared/values/objects";
import { now } from "../core/clock";
import { isDebug, print } from "../core/debug";
import { type LogRecord, withoutEmpty } from "../core/log-record";
import {
  broadcast,
  build,
  changeMode,
  commonFields,
  getMode,
  getSDKVersion,
  store,
  subscribe,
} from "../core/page-state";
import { readSampling } from "../core/sampling";
import { stringify, transmit } from "../core/senders";
import { toRecord } from "../errors/error-records";
import { markPerformance, measurePerformance } from "../page-view/performance-marks";
import type { ErrorFilter } from "./error-filters";
import { completeRecord } from "./push-rules";
import { defaultSampling, isValid, withType } from "./typed-records";

const defaultMaxLogCount = 20;

/**
 * Sends records of one configuration. The page's own is `Faultline2`; others are made with its `constructor`.
 * These are the methods of all builds; each adds the sets that it lists as its `operations`. None of them but `watch`
 * throws: `start` sees to that.
 */
export class Reporter {
  declare version: string;
  declare _config: LogRecord;
  declare _debug: boolean;
  /** How many records it has sent, or is about to send. */
  declare _pushed_num: number;
  declare _filters?: ErrorFilter[];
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
    this._anaSampling = this._config.anaSampling;
    this._pushed_num = 0;
    if (build.hasModes) changeMode(this._config.mode);
  }

  // Sending, and the configuration

  /** Takes a record, or a value that was thrown. */
  push(value?: unknown, atUnload?: boolean) {
    if (!value || getMode() === "PRELOAD") return;
    const rules = build.push;
    const record = withoutEmpty(completeRecord(this, toRecord(value)));
    if (!this._isBelowLimit(record)) return;
    const sampling = readSampling(record.sampling);
    record.sampling = sampling;
    if (!rules.skipsSampling(record) && !this._debug && !oneIn(sampling)) return;
    this._pushed_num++;
    rules.schedule(record, () => {
      const query = stringify(record);
      if (this._debug) print("log", record);
      broadcast("faultline:watch", record);
      transmit(record, query, atUnload);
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

  measurePerformance(name: string, startMark?: string, endMark?: string) {
    measurePerformance(name, startMark, endMark);
  }

  /** Does nothing; older pages still call it. */
  performanceMark() {}

  enableFSP() {
    return !!this._enableFSP?.();
  }
}
