import { verificationCdnHost } from "../../shared/settings/verification";
import { parseQuery } from "../../shared/urls/query";
import { asRecord } from "../../shared/values/objects";
import { urlContains } from "../page-url";

const dialogHeightsPx = [320, 480];

export const isInFrame = () => window.parent !== window;
export const isOnVerificationCdn = () => location.host === verificationCdnHost;
export const miniProgramPlatform = () => parseQuery(location.search).platform;

function detect() {
  const isInNativeSdk = urlContains("native=1") || urlContains("qzd_hmxq=1");
  const isMiniprogram = !!(miniProgramPlatform() || asRecord(window._config_).isMiniprogram);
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
    isPc: urlContains("pc=1"),
    isLandscape:
      isMobile && typeof orientation === "number" ? Math.abs(orientation) === 90 : innerWidth > innerHeight,
  };
}

let flags: ReturnType<typeof detect> | undefined;

/** Where the page is shown, as it was when the program loaded. */
export const environment = () => (flags ??= detect());

export const isDesktopDialog = () => environment().isAjax && !environment().isMobile;
