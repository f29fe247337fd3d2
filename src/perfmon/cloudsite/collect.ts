import { type IntervalTable, measureIntervals } from "../../shared/reporting/navigation-timings";
import { debug, sendPoint } from "./diagnostics";
import { fetchMarkReportConfig } from "./mark-config";
import {
  getFirstScreenModuleReadyTime,
  getMarkReportTime,
  now,
  startFirstScreenModuleReadyWatch,
} from "./moments";
import {
  getHtmlReadyTime,
  getHtmlStartTime,
  getPageTypeText,
  getTerminal,
  isPagorin,
  isPagorinNewVersion,
  isPagorinOldVersion,
  openStaticRender,
} from "./page";

/** The moment that a strategy has measured, and those that it passed on the way. */
interface Measurement {
  pcp: number;
  /** The strategy. The log store also knows "selfReport", which nothing here picks. */
  category: "htmlReady" | "firstscreenModuleReady" | "markReport";
  t_html_start?: number;
  t_html_ready?: number;
  t_firstscreen_module_ready?: number;
}

const slowMarkConfigMs = 1000;

const intervals: IntervalTable = {
  ttfb: ["requestStart", "responseStart"],
  doc: ["responseStart", "responseEnd"],
  domParse: ["responseEnd", "domInteractive"],
};

export const describePage = () => ({ terminal: getTerminal(), pageType: getPageTypeText() });

/** Measures the page in the way that suits its type. `report` is false where there is none. */
export async function collectPcp() {
  const known = {
    ...measureIntervals(performance.timing, intervals, (start, end) => end - start),
    ...describePage(),
  };
  debug("页面类型", known.pageType);
  if (isPagorinNewVersion()) startFirstScreenModuleReadyWatch();

  const askedAt = now();
  const mark = await fetchMarkReportConfig();
  const t_mark = Number((now() - askedAt).toFixed(2));
  debug("[获取标记配置信息] 耗时", t_mark, "ms");
  if (t_mark >= slowMarkConfigMs) sendPoint("获取可视化标记配置耗时过长", String(t_mark), location.href);

  const measurement = mark.status ? await measureMark(mark.data) : isPagorin() && (await measureModules());
  return { ...known, report: !!measurement, pcp: 0, category: "", t_mark, ...measurement };
}

const htmlTimes = () => ({ t_html_start: getHtmlStartTime(), t_html_ready: getHtmlReadyTime() });

async function measureMark(selector: string): Promise<Measurement> {
  debug(" [采集策略] 识别到标记信息，标记元素为：", selector);
  const category = "markReport";
  if (!isPagorin()) return { category, pcp: await getMarkReportTime(selector) };
  const [pcp, moduleReady] = await Promise.all([
    getMarkReportTime(selector),
    getFirstScreenModuleReadyTime(),
  ]);
  return { category, pcp, ...htmlTimes(), t_firstscreen_module_ready: moduleReady };
}

async function measureModules(): Promise<Measurement> {
  const isStatic = openStaticRender();
  debug(
    isStatic ? "[采集策略] 采用HTML解析时间作为PCP时间" : "[采集策略] 采用首屏模块渲染完成时间作为PCP时间",
  );
  const moduleReady = await getFirstScreenModuleReadyTime();
  return {
    category: isStatic ? "htmlReady" : "firstscreenModuleReady",
    pcp: isStatic ? getHtmlReadyTime() : moduleReady,
    ...(isPagorinOldVersion() ? { t_html_ready: 0 } : htmlTimes()),
    t_firstscreen_module_ready: moduleReady,
  };
}
