// Decides whether the app's title bar stays, or the page's own header takes its place.
import type { Hybrid } from "../../../platform/contracts/hybrid";
import { callBridge } from "../../../shared/apps/call-bridge";
import { element } from "../../../shared/markup";
import { keepsTitleBar, offsetRules, readPlatform } from "./title-bar-rules";

/** The mall's app sets a style of its own while the page opens. */
const statusBarDelayMs = 2000;

class ImportTitleBarController {
  private platform = readPlatform(navigator.userAgent);

  constructor() {
    this.hideLMRHeader();
    this.setStyle();
  }

  callBreezel(plugin: string, method: string, params: object, onSuccess?: () => void) {
    if (window.Breezel?.call) callBridge(plugin, method, params, onSuccess);
    else console.warn("breezel is not exist...");
  }

  hideLMRHeader() {
    if (!this.platform.isMallApp) return;
    // The timer runs after the `hideTitle` request below, so an iPhone loses its title at once and
    // gets the black style two seconds later.
    if (this.platform.isIphone) setTimeout(() => this.hackLMRStatusBarStyle(), statusBarDelayMs);
    this.callBreezel("LMRBZQWindow", "hideTitle", {});
  }

  /** The app forgets the style whenever it shows another page. */
  hackLMRStatusBarStyle() {
    const setBlack = () => this.callBreezel("Application", "setStatusBarStyle", { style: "black" });
    setBlack();
    window.require?.(["@orvq/mui-hybrid/index"], (Orvq: Hybrid) => {
      // Each return to visible sets the style again; without a loader on the page it is set just
      // once.
      Orvq.visibility.watch((state) => state === "visible" && setBlack());
    });
  }

  /**
   * Settles the request element first, then adds the offset rules for the same decision about the
   * bar.
   */
  setStyle() {
    const { isIphone, isIpad, isMallApp, isMarketplaceApp } = this.platform;
    const isBarKept = keepsTitleBar(this.platform);
    const request = document.getElementById("BZQ.Meta.Nav.HideNavBar");
    if (isBarKept) request?.remove();
    else if (isIphone && !isIpad) {
      // The mall's app reads `content`, the marketplace app `value`. An iPhone outside the mall's
      // app gets neither, as this branch has already taken it.
      if (isMallApp) request?.setAttribute("content", "true");
    } else if (isMarketplaceApp) request?.setAttribute("value", "true");

    const style = element("style", {}, offsetRules(this.platform, isBarKept));
    // Styles that follow the marker come later in the cascade and can still override these rules.
    const marker = document.getElementById("hideNativeHeader");
    if (marker) marker.before(style);
    else document.head.append(style);
  }
}

const start = () => new ImportTitleBarController();
// `start` is also the failure callback, so a library that fails to load doesn't stop the header
// from being set up.
window.require?.(["@orvq/mui-mvndq-breezel/index"], start, start);
