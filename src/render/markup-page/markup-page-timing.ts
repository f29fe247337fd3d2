import type { PageInfo } from "../../pagedata/api";
import { callBridge } from "../../shared/apps/call-bridge";
import { connection } from "../../shared/reporting/connection";
import { isTrue } from "../../shared/values/flags";
import { isObject } from "../../shared/values/objects";
import { loadBridgeLibrary } from "../components/container/bridge-library";
import { ifPositive, notMeasured, PageTiming } from "../core/page-timing";
import { reportModuleHeights } from "./module-heights";

/** For a product of the factors that gives no whole number. */
const defaultSampling = 10;

/** The timing record of markup pages, which also goes to the app and to the error reporter. */
export class MarkupPageTiming extends PageTiming {
  override logFsRenderAllTime() {
    super.logFsRenderAllTime();
    loadBridgeLibrary().then(() => {
      if (isObject(window.__tavrix_environment__))
        callBridge("TavrixJSBridge", "monitor.pageRenderFinished", {});
    });
  }

  override logRenderTesTime() {
    super.logRenderTesTime();
    if (this.fsTime === notMeasured) return;
    const stage = { firstScreenPaint: this.fsTime };
    loadBridgeLibrary().then(() => callBridge("BZQPageTracker", "reportPerformanceStageInfo", stage));
  }

  /** For page code; false when the page doesn't ask for it. */
  logModuleHeight(pageInfo?: PageInfo) {
    if (!window.tallyx?.record || !isTrue(pageInfo?.customConfig?.useSmartFSAmount)) return false;
    reportModuleHeights();
    return true;
  }

  override sendPerf() {
    const gokey = super.sendPerf();
    const { $mosaiko } = window;
    if ($mosaiko) window.Faultline2?.push?.({ msg: gokey, type: "act", sampling: sampling($mosaiko) });
    return gokey;
  }

  protected override fields() {
    return {
      ...super.fields(),
      hrt: ifPositive(window.__hydrateRenderTime),
      isnsr: document.querySelector(".client-ssr-page > *") ? 1 : 0,
      nt: connection().effectiveType || "none",
    };
  }
}

/** One record in so many is sent: fewer of a campaign's main pages, more of everyday ones. */
function sampling({ path, $pageConfig, customConfig }: PageInfo) {
  const base = path?.includes("/main-") ? 5 : 2;
  const ratio = Number(customConfig?.faultlineRatio);
  const factor = ratio > 0 ? ratio : $pageConfig?.type === "dailyGroup" ? 1 : 2;
  return Math.floor(base * factor) || defaultSampling;
}
