// What the site's pages and the two bundles tell each other through the window. The globals of outside SDKs are
// declared where they are used.
import type { UnknownRecord } from "../shared/values/objects";
import type { PopupQueue } from "./footer/popup-manager";
import type { Notifier } from "./footer/push/notifier";
import type { InstallPromptEvent } from "./footer/widgets/install-prompt";
import type { Gourd } from "./open-in-app/types";

// Set by the page
declare global {
  interface Window {
    /** "assests" is how the pages spell it. */
    assestsVersion?: { globalFooter?: string };
    /** When the page started, in epoch milliseconds. */
    __BB_time1?: number;
    /** The site's tracking library, and its id of this page view. */
    ruverov?: { dotstat?(statisticsId: number, data: { ext: string }): void };
    ruverov_pageid?: string;
    /** The affiliate click that led to this page. */
    AFF_CPS_CLICKID?: string;
    /** The sign-in page that leads on to `url`. */
    getLoginUrl?(url: string): string;
    /** "invoke" asks for one-tap sign-in. */
    _login_test?: string;
    /** Asks for an add-to-desktop widget: "smart" is the banner, anything else the dialog. */
    showAddToDesktop?: string;
    showAddToDesktopBucket?: string;
    showAddToDesktopBucketDetail?: string;
    /** Deep links carry the pages seen before. */
    abTest_mutilpage_corss?: unknown;
    abTest_countryId?: string;
    __search_results__?: unknown;
    __cross_bucket__?: string;
    $gourdConfig?: { block?: boolean };

    // The page framework
    Vulpiro?: { $emitter?: { on(event: string, listener: (detail: { show?: boolean }) => void): void } };
    /** The page has a bar of buttons at its bottom. */
    __bottomAction?: unknown;
    reRenderHeaderAndFooter?: unknown;
    __lazyload?: { observeIntersection(image: Element): void };
  }
}

// Set by both bundles
declare global {
  interface Window {
    /** The page may set `version`; start-up replaces the object. */
    __downloadConfig?: { version?: string; whitePageList?: (string | null | undefined)[] };
    __StoreProxyReady3?: boolean;
    __StoreProxyExec3?: ((frame: HTMLIFrameElement) => void)[];
  }
}

// Set by the footer
declare global {
  interface Window {
    globalFooterIsInit?: boolean;
    globalFooterEvokeAppSyncData?: UnknownRecord;
    PopupManager?: PopupQueue;
    /** Opening the app is left to `$gourd`. */
    useNewSDK?: boolean;
    useAutoEvoke?: boolean;
    useDynamicEvokeLink?: boolean;
    useUlkLink?: boolean;
    showroomPageBucket?: string;
    __abTest_traffic_M_returnUrl?: string;
    __hasSetCurrentPageStep?: boolean;
    __oneTapLoginConfig?: {
      needThirdType?: string[];
      needRedirect?: string[];
      blackPageList?: string[];
      showStep?: { newUser: number; olderUser: number };
    };
    __chromePush?: { whitePageList: string[] };
    __notifier?: Notifier;
    __DownloadCooConfig?: UnknownRecord;
    pwaInstallEvent?: InstallPromptEvent;
    __MessengerNotice?(container?: Element): void;
    __PushAndPwaSdk?(): void;
    toast?(text: string): void;
  }
  interface WindowEventMap {
    beforeinstallprompt: InstallPromptEvent;
  }
}

// Set by the open-in-app library
declare global {
  interface Window {
    $gourd?: Gourd;
    callAppHasInit?: boolean;
    evokeAppSyncData?: UnknownRecord;
  }
}
