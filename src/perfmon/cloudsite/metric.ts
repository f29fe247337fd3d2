// The PCP: the moment, in milliseconds since navigation start, at which a page's first screen counts as complete.

import { delay } from "../../shared/async/with-timeout";
import { attempt } from "../../shared/guarded";
import { logServiceEndpoints, performanceLogProject } from "../../shared/settings/cloud";
import { createConsoleLoggerFactory } from "../log-store/console-logger";
import type { Logger } from "../log-store/logger";
import { siteEnv } from "../log-store/track-point";
import { collectPcp, describePage } from "./collect";
import { checkSupport, debug, readDebugSwitch, reportFailure } from "./diagnostics";
import { getPageId, isExcludedPage } from "./page";

declare global {
  interface Window {
    NIMBREL_PERF?: {
      /** Reports this moment as the PCP. */
      report(): void;
      /** Reports the time until the document began to load as the PCP. */
      reportPerfWhenStatic(): void;
      getPCP(): Promise<number>;
    };
    /** The collector has run. */
    NIMBREL_PERF_INIT?: boolean;
    /** The cloud's browser-monitoring agent. */
    __bl?: { performance?(values: { cfpt: number }): void };
  }
}

const pcpLimitMs = 20_000;
const agentDelayMs = 3000;
const pollIntervalMs = 1000;
const maxPolls = 10;

type PcpRecord = ReturnType<typeof buildPcpRecord>;

let lastPcp = 0;

/** Installs `NIMBREL_PERF`, and measures the page once it is parsed. */
export function startMetric() {
  readDebugSwitch();
  const log = createMetricLog();

  function reportByHand(label: string, pcp: number) {
    const record = buildPcpRecord({ pcp, ...describePage() });
    debug(label, record);
    log(record);
  }

  window.NIMBREL_PERF = {
    report() {
      if (checkSupport()) reportByHand("手动上报", performance.now());
    },
    reportPerfWhenStatic() {
      if (!checkSupport()) return;
      atDocumentReady(() =>
        reportByHand("tti上报", performance.timing.domLoading - performance.timing.fetchStart),
      );
    },
    getPCP,
  };
  atDocumentReady(() => runPcpReport(log).catch(reportFailure));
}

function atDocumentReady(callback: () => void) {
  if (document.readyState === "loading")
    document.addEventListener("DOMContentLoaded", callback, { once: true });
  else setTimeout(callback);
}

/** The console's environment is read now; the logger is made for the first record. */
function createMetricLog() {
  const createLogger = createConsoleLoggerFactory();
  let logger: Logger | undefined;
  return (record: PcpRecord) => {
    logger ??= createLogger({
      project: performanceLogProject,
      endpoint: logServiceEndpoints.mainland,
      logstore: `origin_client-performance-log_${siteEnv()}`,
    });
    logger(`pcp_metric_${location.hostname}`, record, { sampling: 1, instant: true });
  };
}

async function runPcpReport(log: (record: PcpRecord) => void) {
  if (window.NIMBREL_PERF_INIT) return;
  window.NIMBREL_PERF_INIT = true;
  if (isExcludedPage() || !checkSupport()) return;
  const { report, ...result } = await collectPcp();
  if (!report) return debug("[采集策略] 本页面不上报");
  const record = buildPcpRecord(result);
  debug("[性能数据]", record);
  if (record.pcp >= pcpLimitMs) throw new Error(JSON.stringify(record));
  log(record);
}

/** Also makes the PCP known to `getPCP` and to the monitoring agent. */
function buildPcpRecord({ pcp, ...details }: { pcp: number }) {
  lastPcp = pcp;
  if (window.__bl && pcp)
    setTimeout(() => attempt(() => window.__bl?.performance?.({ cfpt: pcp })), agentDelayMs);
  return {
    category: "website",
    pcp,
    TIME: Date.now(),
    LOCATION_HREF: location.href,
    LOCATION_PATHNAME: location.pathname,
    LOCATION_HASH: location.hash,
    LOCATION_SEARCH: location.search,
    LOCATION_HOST: location.host,
    custom: JSON.stringify({ ...details, pageid: attempt(getPageId) }),
  };
}

/** Rejects, without a reason, when no record is built within ten seconds. */
async function getPCP() {
  for (let polls = 0; !lastPcp; polls++) {
    if (polls === maxPolls) return Promise.reject();
    await delay(pollIntervalMs);
  }
  return lastPcp;
}
