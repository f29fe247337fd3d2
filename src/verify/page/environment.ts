import { appToken } from "../../shared/apps/app-token";
import { pageQuery } from "../../shared/urls/query";
import { asRecord } from "../../shared/values/objects";
import { checkQuery, isCheckUrl } from "../page-url";
import { canMessageMiniProgram } from "./mini-program-host";

const dialogHeightsPx = [320, 480];

export const isInFrame = () => window.parent !== window;

function detect() {
  // Apps and mini-programs add theirs to the URL that they open, and a protected page can have the like of its own.
  const { native, qzd_hmxq, platform } = pageQuery();
  const isInNativeSdk = (native === "1" || qzd_hmxq === "1") && (isCheckUrl() || !!appToken());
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
    isPc: checkQuery().pc === "1",
    isLandscape:
      isMobile && typeof orientation === "number" ? Math.abs(orientation) === 90 : innerWidth > innerHeight,
  };
}

let flags: ReturnType<typeof detect> | undefined;

/** Where the page is shown, as it was when the program loaded. */
export const environment = () => (flags ??= detect());

export const isDesktopDialog = () => environment().isAjax && !environment().isMobile;
