/*
 * Routes business records to their channels. `reportCustom` and `reportAnalysis` pass through
 * `reportInModes`, which settles the modes and calls `reportBussiness`; that hands the record to
 * one method per mode. A custom record ends in the reporter's `push`, while an analysis record
 * skips `push` for `seqLog`, under a single draw that the page's reporters share.
 */
import { attempt } from "../../../shared/guarded";
import { oneIn } from "../../../shared/reporting/sampling";
import { asArray } from "../../../shared/values/objects";
import type { NativeLogs } from "../channels/native-logs";
import type { Callback } from "../container/bridge";
import { print, printInDebug } from "../core/debug";
import type { LogRecord } from "../core/log-record";
import { readSampling } from "../core/sampling";
import type { Reporter } from "./reporter";
import { defaultSampling, isValid, withType } from "./typed-records";

interface BusinessReports {
  reportCustom(record: LogRecord, callback?: Callback): void;
  reportAnalysis(record: LogRecord, callback?: Callback): void;
  /** Pages call it by this spelling. */
  reportBussiness(modes: unknown, record: unknown, callback?: Callback): void;
  pureReportCustom(record: unknown): void;
  pureReportAnalysis(record: unknown): void;
}

type BusinessReporter = Reporter & BusinessReports & NativeLogs;

/** Decided once a page, for all its analysis records. */
let isAnalysisSampled: boolean | undefined;

/** Business records go to one or more channels, called modes. */
export const businessReports: BusinessReports & ThisType<BusinessReporter> = {
  reportCustom(record, callback) {
    reportInModes(this, "custom", record, callback);
  },

  reportAnalysis(record, callback) {
    reportInModes(this, "analysis", record, callback);
  },

  reportBussiness(modes, record, callback) {
    if (!asArray(modes).length) printInDebug("上报业务埋点，必须指明上报模式，mode参数缺失！");
    // Unknown names are passed over, and a name listed twice has the record handled twice. Without
    // modes the record goes nowhere.
    for (const mode of asArray(modes)) {
      if (mode === "custom") this.pureReportCustom(record);
      if (mode === "analysis") this.pureReportAnalysis(record);
      if (mode === "quenlo") this.pureReportQuenlo(record, callback);
    }
  },

  pureReportCustom(record) {
    pushCustom(this, record);
  },

  pureReportAnalysis(record) {
    if (!isValid("reportAnalysis", record, "code")) return;
    if (isAnalysisSampled === undefined) {
      // Read again because `setConfig` can change `anaSampling` after construction. A 0 counts as
      // unset here and falls through to the next value, at last 4.
      this._anaSampling = this._config.anaSampling || this._anaSampling || defaultSampling.analysis;
      isAnalysisSampled = this._debug || oneIn(readSampling(this._anaSampling));
    }
    // `type` follows the spread so that it wins over the record's own. Without a `seqLog` the
    // record is dropped.
    if (isAnalysisSampled) this.seqLog?.({ ...record, type: "task" });
  },
};

export function pushCustom(reporter: Reporter, record: unknown) {
  if (!isValid("reportCustom", record, "code", "message")) return;
  // Copied because `withType` writes into its argument: with modes custom and analysis, the
  // sampling set here would travel on into the analysis record.
  reporter.push(withType({ ...record }, "manual", defaultSampling.custom));
}

/** A record can name its modes itself, in an array `mode`. */
function reportInModes(
  reporter: BusinessReporter,
  defaultMode: string,
  original: LogRecord,
  callback?: Callback,
) {
  attempt(
    () => {
      const record = { ...original };
      const ownModes = asArray(record.mode);
      // A record's own modes replace the default: `mode: ["custom"]` given to `reportAnalysis`
      // goes to custom alone. The list leaves the copy so that it isn't sent as a field.
      if (ownModes.length) delete record.mode;
      reporter.reportBussiness(ownModes.length ? ownModes : [defaultMode], record, callback);
    },
    (error) => print("error", error),
  );
}

/** Before there were channels. It asks for `success`, and writes into the caller's record. */
export const olderCustomReport = {
  reportCustom(this: Reporter, record: unknown) {
    if (!isValid("reportCustom", record, "code", "message", "success")) return;
    this.push(withType(record, "manual", defaultSampling.custom));
  },
};
