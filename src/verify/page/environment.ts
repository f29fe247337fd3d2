import { appToken } from "../../shared/apps/app-token";
import { pageQuery } from "../../shared/urls/query";
import { asRecord } from "../../shared/values/objects";
import { isCheckUrl, urlContains } from "../page-url";
import { canMessageMiniProgram } from "./mini-program-host";

const dialogHeightsPx = [320, 480];

export const isInFrame = () => window.parent !== window;

function detect() {
  // An app marks the URL that its native component opens. In a browser, a protected page can have a "native=1" of its
  // own, and "alternative=1" is no mark anywhere.
  const isInNativeSdk =
    /(qzd_hmxq|pc_native)=1/.test(location.href) ||
    (/[^a-z]native=1/i.test(location.href) && (isCheckUrl() || !!appToken()));
  const isPhone = /iphone|ipad|android|ios|symbianos|windows phone/i.test(navigator.userAgent);
  // Mini-programs add it to the URL that they open. On a PC, a protected page can have the like of its own.
  const { platform } = pageQuery();
  const isMiniprogram =
    !!asRecord(window._config_).isMiniprogram ||
    (!!platform && (isPhone || isCheckUrl() || canMessageMiniProgram()));
  const isMobile = isPhone || isInNativeSdk || isMiniprogram;
  const height = document.documentElement.clientHeight || document.body?.clientHeight;
  const { orientation } = window;
  return {
    /** Shown by the native verification component of an app. */
    isInNativeSdk,
    isMiniprogram,
    isMobile,
    /** The dialog form, as in the gateway client's overlay. */
    isAjax: dialogHeightsPx.includes(height) || isInFrame(),
    isPc: urlContains("pc=1"),
    isLandscape:
      isMobile && typeof orientation === "number" ? Math.abs(orientation) === 90 : innerWidth > innerHeight,
  };
}

let flags: ReturnType<typeof detect> | undefined;

/** Where the page is shown, as it was when the program loaded. */
export const environment = () => (flags ??= detect());

export const isDesktopDialog = () => environment().isAjax && !environment().isMobile;
