import { globalScope } from "../../shared/runtime";
import type { AbilityContext } from "../engine/ability-context";
import {
  flag,
  type Stamps,
  type TimingFormatter,
  type TimingRecord,
  timedHooks,
  timingFields,
  unknownValue,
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

/** Measures the first screen once, publishes the record as `__perf` and sends it. */
export default function measureFirstScreen(this: AbilityContext, { ratio = 1 }: Options) {
  const inBrowser = "onload" in globalScope;
  if (!inBrowser || window.__needBabelPolyfill) return;
  if (ratio < 0 || (ratio > 1 && Math.random() * ratio >= 1)) return;

  const formatters: TimingFormatter[] = [];
  const addFormatter = ({ format }: { format?: TimingFormatter } = {}) => {
    if (typeof format === "function") formatters.push(format);
  };
  // A prerendered page says when it is shown; its time counts only from then on.
  if (isPrerendered()) {
    this.event.$on("perflog.init", (payload) => {
      addFormatter(payload);
      measure(this, formatters);
    });
  } else {
    this.event.$on("perflog.addFormat", addFormatter);
    measure(this, formatters);
  }

  let isSent = false;
  this.event.$on("perflog.send", ({ data }) => {
    if (!isSent) sendRecord("/hippalon.perf.fs", data, reportSampling());
    isSent = true;
  });
}

const isPrerendered = () =>
  window._bzq_preload ||
  window.__disableAutoPerf ||
  /_bzq_preload=true|mock_prender=true/.test(location.href);

function measure({ hook, event, store }: AbilityContext, formatters: TimingFormatter[]) {
  const stamps: Stamps = { navigationStartTime: window.performance?.timing?.navigationStart ?? unknownValue };
  const record: TimingRecord = {};
  const once = { once: true };

  // These come first, so that each handler below finds its own hook's stamp.
  for (const name of timedHooks) {
    hook(name, ({ time }) => (stamps[name] = time || Date.now()), once);
  }

  hook(
    "pageDataAfGetFirstScreenDataBfStore",
    ({ params: { pageInfo, isBottomData } }) => {
      if (pageInfo?.enableSmartAmount === "true") record.sfa = flag(pageInfo.jumbrelConfig?.smartFsAmount);
      if (String(isBottomData) === "true") record.ibd = 1;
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
    Object.assign(record, timingFields(stamps, !!record.isp, store));
    for (const format of formatters) format(record, stamps);
    window.__perf = record;
    event.$emit("perflog.send", { data: record, stamp: stamps });
    reportModuleHeights();
  }
}
