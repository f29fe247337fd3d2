import { globalScope } from "../../shared/runtime";
import { isTrue } from "../../shared/values/flags";
import type { AbilityContext, AbilityFunction, Store } from "../engine/ability-context";
import {
  flag,
  type Stamps,
  type TimingFormatter,
  type TimingRecord,
  takeStamps,
  timingFields,
} from "./first-screen-record";
import { reportModuleHeights } from "./module-heights";
import { reportSampling, sendRecord } from "./send-record";

declare global {
  interface Window {
    /** The browser is too old to be worth measuring. */
    __needBabelPolyfill?: boolean;
    /** The page starts the measurement itself, with the event "perflog.init". */
    __disableAutoPerf?: boolean;
  }
}

interface Options {
  /** One page view in how many is measured. */
  ratio?: number;
}

/** Where the builds of the plugin differ. `builds.ts` fills it in. */
export interface PerformanceBuild {
  /** It measures old browsers too, has fewer fields, and takes no formatter but the prerendered page's. */
  isEarlier?: boolean;
  /** Gets the record once it is sent. */
  followUp(record: TimingRecord, stamps: Stamps, store: Store): void;
}

/** The plugin measures the first screen once, publishes the record as `__perf` and sends it. */
export function createPerformancePlugin({ isEarlier, followUp }: PerformanceBuild): AbilityFunction<Options> {
  return function measureFirstScreen({ ratio = 1 }) {
    const inBrowser = "onload" in globalScope;
    if (!inBrowser || (window.__needBabelPolyfill && !isEarlier)) return;
    if (ratio < 0 || (ratio > 1 && Math.random() * ratio >= 1)) return;

    const formatters: TimingFormatter[] = [];
    const addFormatter = ({ format }: { format?: TimingFormatter } = {}) => {
      if (typeof format === "function") formatters.push(format);
    };
    // A prerendered page says when it is shown; its time counts only from then on.
    if (isPrerendered()) {
      this.event.$on("perflog.init", (payload) => {
        addFormatter(payload);
        measure(this, formatters, isEarlier);
      });
    } else if (!this.isLate) {
      if (!isEarlier) this.event.$on("perflog.addFormat", addFormatter);
      measure(this, formatters, isEarlier);
    }

    let isSent = false;
    this.event.$on("perflog.send", ({ data, stamp }) => {
      if (isSent) return;
      isSent = true;
      sendRecord("/hippalon.perf.fs", data, reportSampling());
      if (stamp) followUp(data, stamp, this.store);
    });
  };
}

const isPrerendered = () =>
  window._bzq_preload ||
  window.__disableAutoPerf ||
  /_bzq_preload=true|mock_prender=true/.test(location.href);

function measure(context: AbilityContext, formatters: TimingFormatter[], isEarlier?: boolean) {
  const { hook, event, store } = context;
  // This comes first, so that each handler below finds its own hook's stamp.
  const stamps = takeStamps(context);
  const record: TimingRecord = {};
  const once = { once: true };

  hook(
    "pageDataAfGetFirstScreenDataBfStore",
    ({ params: { pageInfo, isBottomData } }) => {
      if (pageInfo?.enableSmartAmount === "true") record.sfa = flag(pageInfo.jumbrelConfig?.smartFsAmount);
      if (isTrue(isBottomData) && !isEarlier) record.ibd = 1;
    },
    once,
  );

  hook(
    "pageDataAfterFirstScreen",
    ({ params: { isPrefetch, prefetchType, hasFailApp } }) => {
      record.isp = flag(isPrefetch);
      // "m": prefetched through the gateway; "w": by the container.
      record.ptype = isPrefetch ? (prefetchType === "gatx" ? "m" : "w") : "";
      record.fa = flag(hasFailApp);
    },
    once,
  );

  hook("afterModuleRender", finish, once);

  function finish() {
    if (stamps.navigationStartTime < 0) {
      console.warn("can not get navigation-start-time");
      return;
    }
    Object.assign(record, timingFields(stamps, !!record.isp, store, isEarlier));
    for (const format of formatters) format(record, stamps);
    window.__perf = record;
    event.$emit("perflog.send", { data: record, stamp: stamps });
    reportModuleHeights();
  }
}
