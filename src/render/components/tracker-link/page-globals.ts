/** What the page and the scripts around it have set up for tracked links. */
interface PageGlobals {
  tallyx?: { record?(logkey: string, kind: "CLK" | "EXP", gokey: string, method: string): void };
  g_SPM?: { getParam?(element: Element): { d?: unknown }; resetModule?(module: Element): void };
  /** The page's information. */
  $mosaiko?: {
    spma?: string;
    spmb?: string;
    uuid?: string | number;
    moduleId?: string | number;
    customConfig?: Record<string, any>;
  };
  /** No exposures for now: the page is being prepared unseen. */
  __disableTrackerExp?: boolean;
  _bzq_preload?: boolean;
  _prender_mockspm?: string;
  __isSSR?: unknown;
  __tavrix_environment__?: unknown;
}

/** Read anew each time: pages set these whenever they know them. */
export const page = (typeof window === "undefined" ? globalThis : window) as PageGlobals;
