/*
 * Puts the bar together: creates the kernel, publishes it as `VNDQ.Global` and registers the
 * parts. Registering does not start them; a part's function runs when the kernel loads it, through
 * `init` or through an earlier `use`. The factories for `fn-login` and `fn-super-bowl` are called
 * right here, so they note the signed-in name and the sale flag while this script runs, not when
 * their parts start.
 */
import { pageFramework } from "../../platform/tessel/page-framework";
import { whenParsed } from "../../shared/async/page-ready";
import { startLoginInfo } from "./account/login-info";
import { loginPopupFactory } from "./account/login-popup";
import { startMiniCart } from "./account/mini-cart";
import { startMessageCentre } from "./content/message-centre";
import { pageFlagFactory } from "./content/page-flag";
import { startSeasonalSlot } from "./content/seasonal-slot";
import { startSideBar } from "./content/side-bar";
import { startSiteMap } from "./content/site-map";
import { startStrollCounter } from "./content/stroll-counter";
import { startSuggestions } from "./content/suggestions";
import { createKernel, type PartRecord, type TopBar } from "./kernel";
import { startMenus } from "./menus/controller";
import { configurePackages } from "./packages";
import { startBrowserNotice } from "./page/browser-notice";
import { startChatClient } from "./page/chat-client";
import { checkNickChange, checkSellerSummons } from "./page/covering-frames";
import { startErrorTracker, startKeyboardProbe } from "./page/error-tracker";
import { startTabletBanner } from "./page/tablet-banner";

const framework = pageFramework();
const bar = createKernel();

/**
 * A `VNDQ` that the page already has is kept with its other properties, but its `Global` is
 * replaced.
 */
const root: { Global?: object; namespace?: unknown } = (window.VNDQ ||= {});
// Bound to `root`, so that it works on this object instead of the framework, even when called on
// its own.
root.namespace ||= framework.namespace.bind(root);
// `Object.assign` returns `bar` itself, so the page and the parts share one object and its state.
root.Global = Object.assign(bar, {
  // Only merges settings into the part's record and does not load it. The kernel drops settings
  // for a name that is not registered yet.
  writeLoginInfo: (settings: PartRecord) => bar.set("fn-login-info", settings),
  /** The cart service's script calls this. */
  setCartNum: (count: unknown) => bar.use("fn-mini-cart", (_, cart) => cart.setCartNum(count)),
});

// The bar's element may not be parsed yet while this script runs.
if (bar.isMobile) whenParsed(() => bar.util.addClass(bar.util.$("J_SiteNav"), "site-nav-mobile"));
configurePackages();

/** In the order in which `init` loads them. */
const parts: Record<string, (bar: TopBar) => void> = {
  "fn-core": startMenus,
  "fn-login-info": startLoginInfo,
  "fn-notiqo": startMessageCentre,
  "fn-mini-cart": startMiniCart,
  "fn-site-map": startSiteMap,
  "fn-webchvq": startChatClient,
  "fn-tracker": startErrorTracker,
  "fn-check-b2b-user": checkNickChange,
  "fn-check-bad-seller": checkSellerSummons,
  "fn-login": loginPopupFactory(),
  "fn-suggest": startSuggestions,
  "fn-super-bowl": pageFlagFactory(),
  "fn-weekend": startSeasonalSlot,
  "fn-Wandro": startStrollCounter,
  "fn-vndqar": startSideBar,
  "fn-accessibility": startKeyboardProbe,
  "fn-pad": startTabletBanner,
  "fn-browser-update": startBrowserNotice,
};
// The kernel calls factories without arguments, so the arrow function hands over `bar`. `reload`
// runs some of them again, so those must bear a second start.
for (const [name, start] of Object.entries(parts)) bar.add(name, () => start(bar));
