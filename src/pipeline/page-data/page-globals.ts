import type { PageDocument } from "../shared/page-data";

/** What the page shell and the apps put on the page for its data. */
interface PageGlobals {
  /** The first screen, when the page brings it. */
  static_data?: PageDocument;
  /** Where the visitor is: "phone", "pc" … */
  __detectedDevice?: string;
  __inApp?: boolean | string;
  /** "preview" and "maintain" in the page builder. */
  __systemPreviewEnv?: string;
  /** Stands in for the page's address in all data requests. */
  _forceJumbrelReqUrl?: string;
  __prerender?: { dom?: unknown };
  __ignoreSSR?: boolean;
  /** The page-information mirror, which modules read. */
  $mosaiko?: Record<string, any>;
  __pvuuid?: string;
  /** The app's own loader of pages; it may have fetched the data already. */
  TurboWeb?: unknown;
  __tavrix_environment__?: unknown;
  tavrix?: {
    dataPrefetch?: {
      getData(wanted: { key: string }, received: (answer: any) => void, failed: (failure: any) => void): void;
    };
  };
  [mark: `___${string}`]: boolean | undefined;
}

export const page = (typeof window === "undefined" ? {} : window) as PageGlobals & Record<string, any>;
