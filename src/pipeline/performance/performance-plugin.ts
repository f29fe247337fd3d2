import type { AbilityContext, HookEvent } from "../engine/ability-context";
import type { PageDocument } from "../shared/page-data";
import { type Stamps, type TimingRecord, timedHooks, timingFields } from "./first-screen-record";
import { reportModuleHeights } from "./module-heights";
import { page } from "./page-facts";
import { reportSampling, sendRecord } from "./send-record";

interface Options {
  /** One page in how many is measured. */
  ratio?: number;
}

/** Corrects the record before it is sent. */
type Format = (record: TimingRecord, stamps: Stamps) => void;

/** Measures the first screen once, publishes the record as `__perf` and sends it. */
export default function measureFirstScreen(this: AbilityContext, { ratio = 1 }: Options) {
  if (!("onload" in page) || page.__needBabelPolyfill) return;
  if (ratio < 0 || (ratio > 1 && Math.random() * ratio >= 1)) return;

  const formats: Format[] = [];
  const addFormat = ({ format }: { format?: Format } = {}) => {
    if (typeof format === "function") formats.push(format);
  };
  // A page that is prepared unseen says when it is shown; only from then on does its time count.
  if (isPreloaded()) {
    this.event.$on("perflog.init", (start) => {
      addFormat(start);
      measure(this, formats);
    });
  } else {
    this.event.$on("perflog.addFormat", addFormat);
    measure(this, formats);
  }

  let isSent = false;
  this.event.$on("perflog.send", ({ data }: { data: TimingRecord }) => {
    if (!isSent) sendRecord("/hippalon.perf.fs", data, reportSampling());
    isSent = true;
  });
}

function isPreloaded() {
  const { href } = location;
  return (
    page._bzq_preload ||
    page.__disableAutoPerf ||
    href.includes("_bzq_preload=true") ||
    href.includes("mock_prender=true")
  );
}

function measure(context: AbilityContext, formats: Format[]) {
  const stamps = { navigationStartTime: window.performance?.timing?.navigationStart ?? -1 } as Stamps;
  const record: TimingRecord = {};
  const notes: Record<string, (params: any) => void> = {
    pageDataAfGetFirstScreenDataBfStore: ({ pageInfo, isBottomData }: PageDocument) => {
      if (pageInfo?.enableSmartAmount === "true") {
        record.sfa = pageInfo.jumbrelConfig?.smartFsAmount ? 1 : 0;
      }
      if (String(isBottomData) === "true") record.ibd = 1;
    },
    pageDataAfterFirstScreen: ({ isPrefetch, prefetchType, hasFailApp }) => {
      record.isp = isPrefetch ? 1 : 0;
      record.ptype = isPrefetch ? (prefetchType === "gatx" ? "m" : "w") : "";
      record.fa = hasFailApp ? 1 : 0;
    },
    afterModuleRender: () => {
      if (stamps.navigationStartTime < 0) {
        console.warn("can not get navigation-start-time");
        return;
      }
      Object.assign(record, timingFields(stamps, !!record.isp, context.store));
      for (const format of formats) format(record, stamps);
      page.__perf = record;
      context.event.$emit("perflog.send", { data: record, stamp: stamps });
      reportModuleHeights();
    },
  };
  for (const name of timedHooks) {
    const handler = ({ time, params }: HookEvent) => {
      stamps[name] = time || Date.now();
      notes[name]?.(params ?? {});
    };
    context.hook(name, handler, { once: true });
  }
}
