// The group's own mobile browser puts these objects on the pages that it shows.

type Callback = (result: unknown) => void;

interface GroupBrowserApi {
  invoke?(name: string, params: object, onSuccess?: Callback, onFailure?: Callback): void;
  /** The older form of the call "biz.browzoparams". */
  biz?: { browzoparams(call: { params: string; success: Callback }): void };
}

/** The browser's own measurements, in milliseconds. */
export interface GroupBrowserPerformance {
  t0?: number;
  t1?: number;
  /** Above 0 once the first screen is painted. */
  t2?: number;
  /** 3 on a prerendered page. */
  pt?: number;
}

interface GroupBrowserWindow {
  performance?: GroupBrowserPerformance;
  addEventListener?(
    type: "BacktracePaintReady",
    listener: () => void,
    options?: AddEventListenerOptions,
  ): void;
}

declare global {
  interface Window {
    browzoapi?: GroupBrowserApi;
    browzo?: { window?: GroupBrowserWindow };
    /** A flag of 1 says that the browser does this itself, and a monitor leaves it alone. */
    nativeObslyReport?: { enableBlankReport?: number; enablePerformanceReport?: number };
    /** The browser's prerendering framework. */
    trevik?: { env?: { isPrerender?: boolean } };
    /** Left by that framework for scripts that come after the event. */
    prerenderCommitEvent?: { type?: string };
  }
}
