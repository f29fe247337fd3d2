import { comparableVersion, detectPlatform } from "../../platform/app-links/phone-platform";
import type { SmartBanner } from "../../platform/contracts/smart-banner";
import { leaveOldCovers } from "../../shared/cover-history";
import { watchHiding } from "../../shared/departure";
import { element } from "../../shared/markup";
import { wakeImageUrl } from "../../shared/settings/app-wake";
import { callupVendaro } from "./call-up";
import { withLoader } from "./loader-script";
import { homePageCode, record, state, targetUrlOf } from "./page-state";
import { createThrottle, hasStorage, type Throttle } from "./throttle";

/** Durations are in seconds. Further keys go to the loader with every call-up. */
interface BannerOptions {
  /** "default" for the loader's banner, "logo" for a floating logo; anything else shows neither. */
  bannerType?: string;
  maxCloseCount?: number;
  /** In seconds. */
  maxCloseDuration?: number;
  maxFailCount?: number;
  /** In seconds. */
  maxFailDuration?: number;
  /** How long the app may take to open by itself, in seconds. */
  callupTimeBoundary?: number;
  /** The banner becomes its first child. */
  elParent?: Element;
  [key: string]: unknown;
}

const loaderCacheMs = 600_000;

export function initSmartbanner({
  pageCode = homePageCode,
  options = {},
}: {
  pageCode?: string;
  options?: BannerOptions;
} = {}) {
  const { elParent = document.body, ...passedOptions } = options;
  const { bannerType = "default", callupTimeBoundary = 10 } = options;
  const { maxCloseCount = 1, maxCloseDuration = 10_800, maxFailCount = 1, maxFailDuration = 3600 } = options;
  const closes = createThrottle("close", maxCloseCount, maxCloseDuration * 1000);
  const failures = createThrottle("fail", maxFailCount, maxFailDuration * 1000);
  state.pageCode = pageCode;
  leaveOldCovers();

  function onReady(banner: SmartBanner) {
    const { isShow, isShowOrigin, isInvoke } = state.control ?? {};
    const texts = banner.getBizText(pageCode);
    if (isShowOrigin && bannerType === "logo") addFloatingLogo();
    if (isShow) {
      let shown: HTMLElement | undefined;
      texts.showCB = function () {
        shown = this.smartDom;
        Object.assign(shown.style, { position: "relative", zIndex: "0" });
        elParent.prepend(shown);
      };
      texts.hideCB = () => {
        shown?.remove();
        closes.setCount(closes.count() + 1);
      };
    }
    const { theme, ...callUpConfig } = { ...texts, ...passedOptions };
    Object.assign(state, { banner, callUpConfig });
    banner.sbLogic({ ...texts, href: targetUrlOf() });
    if (!isInvoke) return;
    record("auto-callup.exp", "OTHER");
    if (hasStorage() && failures.allows()) watchAutomaticOpen(failures, callupTimeBoundary * 1000);
  }

  withLoader(loaderCacheMs, (loader) => {
    record("auto-callup.init", "OTHER");
    window.smbInvokeControlDecorator = (control) => {
      state.control = Object.assign(control, { isShowOrigin: control.isShow });
      control.isInvoke &&= failures.allows();
      control.isShow &&= closes.allows() && bannerType === "default";
    };
    loader.init({ bizKey: "vendaro", pageCode });
    loader.ready(onReady);
  });
}

/** The system's question whether to open the app takes the focus, which counts as success too. */
function watchAutomaticOpen(failures: Throttle, timeoutMs: number) {
  const countBefore = failures.count();
  const timer = setTimeout(() => finish(countBefore + 1), timeoutMs);

  function onLeave() {
    record("auto-callup.success", "OTHER");
    finish(0);
  }
  function finish(failCount: number) {
    clearTimeout(timer);
    window.removeEventListener("blur", onLeave);
    stopWatching();
    failures.setCount(failCount);
  }
  window.addEventListener("blur", onLeave);
  const stopWatching = watchHiding(onLeave);
}

function addFloatingLogo() {
  if (document.querySelector(".smartbanner-wrapper")) return;
  const { isIOS, systemVersion } = detectPlatform();
  const callType = isIOS && comparableVersion(systemVersion).gte("9") ? "universalLink" : "scheme";
  const attributes = {
    type: "button",
    class: "smartbanner-wrapper",
    style: `background-image:url(${wakeImageUrl("vendaro")})`,
    onclick: () => callupVendaro({ uiKey: "logo", targetUrl: targetUrlOf(), callType }),
  };
  document.body.append(element("button", attributes, element("span", { class: "open-app" }, "打开App")));
}
