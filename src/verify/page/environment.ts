import { pageQuery } from "../../shared/urls/query";
import { asRecord } from "../../shared/values/objects";
import { checkQuery, isCheckUrl } from "../page-url";
import { canMessageMiniProgram } from "./mini-program-host";

const dialogHeightsPx = [320, 480];

export const isInFrame = () => window.parent !== window;

function detect() {
  const { native, qzd_hmxq, pc } = checkQuery();
  const isInNativeSdk = native === "1" || qzd_hmxq === "1";
  // Mini-programs add it to the URL that they open, and a protected page can have the like of its own.
  const { platform } = pageQuery();
  const isMiniprogram =
    !!asRecord(window._config_).isMiniprogram || (!!platform && (isCheckUrl() || canMessageMiniProgram()));
  const isPhone = /iphone|ipad|android|ios|symbianos|windows phone/i.test(navigator.userAgent);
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
    isPc: pc === "1",
    isLandscape:
      isMobile && typeof orientation === "number" ? Math.abs(orientation) === 90 : innerWidth > innerHeight,
  };
}

let flags: ReturnType<typeof detect> | undefined;

/** Where the page is shown, as it was when the program loaded. */
export const environment = () => (flags ??= detect());

export const isDesktopDialog = () => environment().isAjax && !environment().isMobile;
