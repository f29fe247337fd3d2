// What the shell of an older page may set before the framework runs, and what the framework writes back.
import type { PageInfo, PageTheme } from "../../pagedata/api";

type ByPage = Record<string, string | undefined>;

export interface PageFlags {
  /** Page data comes from the service; otherwise it is made of `#local-page-info`. */
  __useDataService?: boolean;
  __usePrefetch?: boolean;
  /** The shell is the same for many pages: title, background and loader seed come with the page data. */
  __useH5AsyncRender?: boolean;
  /** The first screen is stored, and the next visit starts from it. */
  __useFsDataCache?: boolean;
  /** The logger and the security script are fetched beside the first screen's data. */
  __lazyloadScript?: boolean;
  /** The security script waits until after the first screen. */
  __lazyloadWardelo?: boolean;
  __autoDisablePushWindow?: boolean;
  __disableAutoPushWindow?: boolean;
  __useConsoleBridge?: boolean;
  __useCustomPullRefresh?: boolean;
  __pageSolution?: string;
  __pageTheme?: PageTheme;
  /** For a shell in the app's offline package, which serves many pages. */
  __customConfig?: {
    backgroundImageMap?: ByPage;
    customBgImageMap?: ByPage;
    backgroundMap?: ByPage;
    customBgMap?: ByPage;
    moduleDowngradeCfg?: unknown;
  };
  /** Overrides the page's own switch for the smart banner. */
  __smbConfig?: { enable?: boolean | string };
  /** The id of a module that takes part in each step; see `PageInterceptor`. */
  __pageInterceptor?: string;
  __pageExpTrackType?: string;
  /** What numbers in the styles of a component page become. */
  __vyxa_adapter?: { type?: string; ratio?: number };
}

declare global {
  interface Window extends PageFlags {
    docStartTime?: number;
    __hydrateRenderTime?: number;
    __global_rem_unit__?: number;
    __isOrvqIntranet?: boolean;
    /** On the intranet: all that the page was made of, once its last screen has come. */
    __trackData?: unknown;
    /** The page information of the markup screen that was drawn last. */
    __$mosaiko?: PageInfo;
    /** The intranet's SDK. */
    mtSdk?: { init(): void };
  }
  interface WindowEventMap {
    /** The page-data client has no further screen. */
    onFellowScreenEnd: Event;
    /** A component page has its first rows in the document. */
    onFirstScreenDomReady: Event;
  }
}
