// Every global and window event that more than one area uses, typed once. Larger types stand in contracts/, the
// objects that apps and engines put on the page in hosts/. A global of one area is declared in that area.

import type {
  ChannelName,
  CodeTracker,
  CodeTrackerSettings,
  TrackChannel,
  TrackQueues,
} from "./contracts/code-tracker";
import type {
  ElevatorEntry,
  FloorTitleDetail,
  FloorVisibilityDetail,
  RowEdit,
  ScrollEvent,
} from "./contracts/floors";
import type { Hybrid } from "./contracts/hybrid";
import type { ModuleFramework, PageConfig, PageDefine, PageLoader, PageRequire } from "./contracts/loader";
import type { LinkPositions, LoggerCommand, PageLogger } from "./contracts/logger";
import type { ErrorSink, Monitor } from "./contracts/reporting";

// The module loader
declare global {
  interface Window {
    /** Set where the mall's solution starts: the browser lacks `Set`, and got the built-ins first. */
    __needBabelPolyfill?: boolean;
    rozadere?: PageLoader;
    require?: PageRequire;
    define?: PageDefine;
    TESSEL?: ModuleFramework;
    /** The mall's state on its pages, the top bar's namespace on the marketplace's. Each checks what it finds. */
    VNDQ?: object;
    /** What the shell configures before any script runs. */
    g_config?: PageConfig;
  }
}

// The first screen
declare global {
  interface Window {
    /** Its data, when the server has put its markup into the document. */
    __INIT_DATA?: unknown;
    /** The buttons of that markup that were tapped; there until its code has come to answer. */
    __earlyTaps?: HTMLElement[];
    /** Opens the page anew once it can be had, if that is still needed then. Every document of ours has it. */
    __openAnew?(isNeeded: () => boolean): void;
    /** Stands behind each script that holds up the parser, and writes one that is lost once more. */
    __tryAgain?(): void;
    /** On a first screen from the server: has the scripts behind the one that calls it wait for a file. */
    __loadAgain?(url: string): void;
  }
}

// The gateway client
declare global {
  /** The page-wide object `lib`. Each library that lives on it adds its member to this interface. */
  interface PageLib {
    gatx?: import("./contracts/gateway").GatewayClient;
    /** Only inside the app container. */
    breezel?: import("./hosts/breezel").BreezelBridge;
  }
  interface Window {
    /** Whichever library comes first creates it. */
    lib?: PageLib;
  }
}

// The page logger, the hybrid layer and the sign-in state
declare global {
  interface PageLib {
    login?: import("./contracts/login").LoginLibrary;
  }
  interface Window {
    /** The page logger. Any script may create the object; the operations are there once the logger has loaded. */
    tallyx?: Partial<PageLogger>;
    /** Commands for the page logger; push with `callLogger`. */
    tallyx_queue?: LoggerCommand[];
    /** Only the presence of this object matters: with it, `tallyx.send` wants a query string. */
    statora?: unknown;
    /** Position codes of links; installed with the page logger. */
    g_SPM?: LinkPositions;
    /** The affiliate trace, once its script has loaded. */
    CPS?: { trace?(params: Record<string, unknown>): void };
    /** The hybrid layer. */
    Orvq?: Hybrid;
  }
}

// Error reporters and monitors
declare global {
  interface Window {
    /** The error reporter; an array of waiting records until its script has loaded. */
    Faultline2?: ErrorSink;
    /** The error tracker of the verification pages and analytics consoles, and its two plugins. */
    Tracker?: import("./contracts/error-tracker").ErrorTrackerClass;
    interfaceTrackerPlugin?: import("./contracts/error-tracker").TrackerPlugin;
    performanceTrackerPlugin?: import("./contracts/error-tracker").TrackerPlugin;
    XQtyTracker?: import("./contracts/reporting").QualityLogger;
    __vigilo?: Monitor;
    /** The monitor under its older name. */
    __obsly?: Monitor;
    /** Timings and counters of the older pages. Call its members through it: debug tools replace `send`. */
    ZEV?: import("./contracts/experience-statistics").ExperienceStatistics;
    _apm?: import("./contracts/apm").ApmCommand;
    /** The name of the global that the APM SDK takes over: "_apm". */
    _stlq_apm_namespace?: string;
  }
}

// The code tracker: `batTrack`, `tesTrack`, `domTrack`
declare global {
  interface Window extends Partial<CodeTracker>, CodeTrackerSettings, TrackQueues {
    batIns?: Record<ChannelName, TrackChannel>;
  }
}

// Page data and the pipeline
declare global {
  interface Window {
    $ability?: import("./contracts/abilities").AbilityDeclaration;
    $mosaiko?: import("./contracts/page-info").PageInfoMirror;
    __pageSettings?: import("./contracts/page-info").PageSettings;
    /** The page view's id; every request for page or slot data carries it. */
    __pvuuid?: string;
    /** "preview" or "maintain" while the page builder shows the page. */
    __systemPreviewEnv?: string;
    /** The page builder that made the page: "pagework", "ark-act" or "ark-pub-admin". */
    __pageCreatePlatform?: string;
    /** "web-based-vyxa" or "vyxa" on pages of component modules; anything else on pages of markup modules. */
    __renderType?: string;
    /** Set by the shell: the browser understands the modules' "index-es6" builds. */
    __supportsES6?: boolean | string;
    /** A screen of this page came from a fallback document, or one was asked for. */
    __jumbrelRespBottom?: boolean;
    /** Replaces the page's URL in all data requests. */
    _forceJumbrelReqUrl?: string;
    /** A switch of the site: no page view. */
    __disableSendSpm?: boolean;
    /** The page's name in the app's analytics. */
    _pageName?: string;
  }
  interface WindowEventMap {
    /** The older page core has rendered the first screen and waited its delay. */
    onFirstScreenReady: Event;
    pushTubeError: CustomEvent<import("./contracts/abilities").TubeError>;
    /** A module asks that no further screen be requested. */
    stopPageDataRequest: Event;
  }
}

// Rendering, and what shells say of device and timing
declare global {
  interface Window {
    /** "phone", "pad" or "pc", as the shell has detected it. */
    __detectedDevice?: string;
    /** The page is shown by one of the group's apps. Servers write this flag and the next as "true". */
    __inApp?: boolean | string;
    /** The page came from the app's offline package. */
    __isZcache?: boolean | string;
    /** The app is prerendering the page; the visitor hasn't opened it yet. */
    _bzq_preload?: boolean;
    /** Timing marks of the shell, in epoch milliseconds: before the base scripts, and before the page starts. */
    beforeBasejsTime?: number;
    beforeStartTime?: number;
    /** When the streamed part of a server-rendered page arrived. */
    beforeDynamicSSRTime?: number;
    /** The first screen's timing record; each page generation has its own form. */
    __perf?: object;
  }
  interface Navigator {
    /** In GB. */
    readonly deviceMemory?: number;
  }

  // Page modules fire some of these, so the detail may be missing.
  interface WindowEventMap {
    onListScroll: CustomEvent<ScrollEvent>;
    onListEndReached: CustomEvent<ScrollEvent>;
    optCell: CustomEvent<RowEdit | null>;
    /** A module has turned out empty. */
    hideFloorTitle: CustomEvent<FloorTitleDetail | null>;
    /** Forgets which titles were hidden. */
    clearFloorTitle: Event;
    customTitleCreated: CustomEvent<FloorTitleDetail | null>;
    customTitleRemoved: CustomEvent<FloorTitleDetail | null>;
    "floor-title-appear": CustomEvent<FloorVisibilityDetail>;
    "floor-title-disappear": CustomEvent<FloorVisibilityDetail>;
    onRefreshAllUI: CustomEvent<{ allUI: ElevatorEntry[] }>;
  }
}

declare global {
  interface Window {
    /** The page's schema. The analytics company's shells write `pageInfo`, Chimeo's official page `components`. */
    $page?: { pageInfo?: { url?: string }; components?: unknown };
  }
}
