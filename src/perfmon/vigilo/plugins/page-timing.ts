import release from "release:vigilo-perf";
import {
  type IntervalTable,
  measureIntervals,
  navigationEntry,
} from "../../../shared/reporting/navigation-timings";
import { describeNavigation, findInvalidStage, loadStages, toHundredths } from "../../monitoring/load-stages";
import { type LogRecord, PERF } from "../../monitoring/log-record";
import { MonitorPlugin, type PluginEntry } from "../plugin-contract";
import { registerPlugin } from "../plugin-registry";
import type { VigiloReporter } from "../reporter";
import { whenPageShown } from "./page-shown";
import { dumpResourceTimings } from "./resource-dump";
import { collectVitals, isAwaitingVitals, type Vitals, vitalsFields } from "./vitals";

interface TimingOptions extends PluginEntry {
  /** Waits for the page to call `reportPerf` with values of its own. */
  manual?: boolean;
  /** Holds the record until paint and input have been measured too. */
  enableLCP?: boolean;
  /** Explains slow loads in every browser, not only in the group's own. */
  collectResTiming?: boolean;
  /** From how many milliseconds on a load is slow and very slow, and which share of each is explained. */
  minLoadTiming?: number;
  maxLoadTiming?: number;
  minLoadSpr?: number;
  maxLoadSpr?: number;
}

const slowLoadDefaults = { minLoadTiming: 3000, maxLoadTiming: 8000, minLoadSpr: 0.05, maxLoadSpr: 1 };

const stages: IntervalTable = {
  ...loadStages,
  w_ttfb: ["fetchStart", "responseStart"],
  w_n_rve: ["fetchStart", "responseEnd"],
};

/** Reports how long the stages of the page's loading took, once per page. */
class VigiloPerfPlugin extends MonitorPlugin {
  static pluginId = "VigiloPerfPlugin";
  pluginVer = release;
  declare options: TimingOptions;
  /** `oldPerf` is the timing record, while it waits for the vitals. */
  private vitals: Vitals & { oldPerf?: LogRecord } = {};
  private isCollecting = false;

  constructor(options: TimingOptions) {
    super(options);
    this.options = options;
  }

  init(reporter: VigiloReporter) {
    this.reporter = reporter;
    if (this.options.manual && !reporter.__customPerfCache__) {
      reporter.reportPerf = (values) => {
        this.reportPerf(values);
        return reporter;
      };
    } else this.autoCollectTimingData();
    if (!this.options.enableLCP) return;
    this.vitals = collectVitals((measured) => {
      Object.assign(this.vitals, measured);
      this._reportPerfLog();
    });
    window.addEventListener("pagehide", () => this._reportPerfLog());
  }

  reportPerf(values?: object) {
    const { reporter } = this;
    if (reporter._hasReportPerfData) reporter.print("do not repeat report performance data");
    else {
      reporter.__customPerfCache__ = values;
      this.autoCollectTimingData();
    }
  }

  autoCollectTimingData() {
    if (this.isCollecting) return;
    this.isCollecting = true;
    // The last mark is set after the `load` listeners have run.
    whenPageShown(this.reporter, () => setTimeout(() => this.collectNavigationTimingData()));
  }

  collectNavigationTimingData() {
    const { reporter, options } = this;
    reporter._hasReportPerfData = true;
    if (!window.performance) return;
    const entry = navigationEntry();
    const timing = entry ?? performance.timing;
    if (!timing) {
      reporter.print("没有timing对象,本次不采集性能数据");
      return;
    }
    const durations = this.calculateInd(timing, stages);
    const [invalidStage] = findInvalidStage(durations) ?? [];
    if (invalidStage) {
      reporter.print(`${invalidStage} 指标无效或超过临界值，本次性能数据丢弃`);
      return;
    }
    const record: LogRecord = {
      ...durations,
      ...describeNavigation(entry, null),
      category: PERF,
      sampleRate: this.sampleRate,
      pluginVer: this.pluginVer,
    };
    if (options.manual) {
      Object.assign(record, reporter.__customPerfCache__);
      reporter.__customPerfCache__ = undefined;
    }
    this.vitals.oldPerf = record;
    this._reportPerfLog();
    if (options.collectResTiming || /nuxel\/|browzobrowser\//i.test(navigator.userAgent)) {
      this._handleBadPerfTiming(record);
    }
  }

  /** A navigation entry counts from 0; in the older timing object 0 means that a stage didn't happen. */
  calculateInd(timing: PerformanceNavigationTiming | PerformanceTiming, table: IntervalTable) {
    const mayStartAtZero = "entryType" in timing;
    return measureIntervals(timing, table, (start, end) =>
      end > 0 && (start > 0 || (mayStartAtZero && start === 0)) ? toHundredths(end - start) : undefined,
    );
  }

  _reportPerfLog(force = false) {
    const { reporter, vitals } = this;
    if (!vitals.oldPerf) reporter.print("no perf log yet");
    else if (!force && isAwaitingVitals(vitals)) reporter.print("no lcp fcp yet");
    else {
      this.vitals = {};
      reporter.report({ ...vitals.oldPerf, ...vitalsFields(vitals) });
    }
  }

  _handleBadPerfTiming({ w_load }: LogRecord) {
    const option = (name: keyof typeof slowLoadDefaults) => this.options[name] || slowLoadDefaults[name];
    const loadMs = Number(w_load);
    if (loadMs > option("maxLoadTiming")) dumpResourceTimings(this.reporter, option("maxLoadSpr"));
    else if (loadMs >= option("minLoadTiming")) dumpResourceTimings(this.reporter, option("minLoadSpr"));
  }
}

registerPlugin("perf", VigiloPerfPlugin);
