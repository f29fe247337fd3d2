import {
  firstPaintTimestamp,
  type IntervalTable,
  measureIntervals,
  navigationEntry,
} from "../../../shared/reporting/navigation-timings";
import { describeNavigation, findInvalidStage, loadStages, toHundredths } from "../../monitoring/load-stages";
import { mergeDefined, PERF } from "../../monitoring/log-record";
import type { ObslyReporter } from "../reporter";

const stages: IntervalTable = { ...loadStages, w_ttfb: ["requestStart", "responseStart"] };
const unknown = -1;

/** Reports how long the stages of the page's loading took. All its options travel in the record. */
export function obslyperformancePlugin(
  reporter: ObslyReporter,
  options?: { enable?: boolean; sampleRate?: number | string },
) {
  const { env, logger } = reporter;
  const settings = mergeDefined({ enable: true, sampleRate: 1 }, options);
  if (!settings.enable) logger.log("obslyperformancePlugin已关闭");
  else if (env !== "browser" || !window.performance?.timing) logger.warn("基础性能插件仅支持浏览器环境");
  else {
    logger.log("obslyperformancePlugin已开启");
    // The last mark is set after the `load` listeners have run.
    window.addEventListener("load", () => setTimeout(() => reportTiming(reporter, settings)), { once: true });
  }
}
obslyperformancePlugin.pluginId = "perf";

function reportTiming(reporter: ObslyReporter, settings: object) {
  const entry = navigationEntry();
  const durations = {
    ...measureIntervals(entry ?? performance.timing, stages, (start, end) =>
      start && end ? toHundredths(end - start) : 0,
    ),
    w_fpt: toHundredths(entry ? entry.responseEnd - entry.fetchStart : legacyFirstPaintMs()),
  };
  const invalidStage = findInvalidStage(durations);
  if (invalidStage) reporter.logger.warn("性能数据异常：", ...invalidStage);
  else reporter.report({ ...durations, ...describeNavigation(entry, unknown), ...settings, category: PERF });
}

function legacyFirstPaintMs() {
  const { fetchStart, responseEnd } = performance.timing;
  const timestamp = firstPaintTimestamp();
  const paintedAt = Number.isNaN(timestamp) ? responseEnd : timestamp;
  return paintedAt && paintedAt >= fetchStart ? paintedAt - fetchStart : unknown;
}
