import { globalScope } from "../../shared/runtime";

/** What the page's shell, its container and the other abilities leave on the window for the timing record. */
interface PageFacts {
  beforeBasejsTime: number;
  beforeStartTime: number;
  beforeDynamicSSRTime: number;
  __ssrFlow?: unknown;
  __needBabelPolyfill?: boolean;
  __supportsES6?: unknown;
  __isZcache?: unknown;
  __disableAutoPerf?: unknown;
  _bzq_preload?: unknown;
  __global_rem_unit__?: number;
  browzo?: { window?: { performance?: { t0?: number; t1?: number } } };
  $mosaiko?: {
    path?: string;
    $pageConfig?: { type?: string };
    customConfig?: { faultlineRatio?: number | string; uploadModuleHeight?: boolean | string };
  };
  Faultline2?: { push?(report: { msg: string; type: string; sampling: number; c1?: string }): void };
  __perf?: object;
}

export const page = globalScope as PageFacts;
