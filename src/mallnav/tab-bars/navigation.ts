// Within the channel a tab replaces the page, so that the home page is always one step back in the history.
import { appToken } from "../../shared/apps/app-token";
import { whenBack } from "../../shared/departure";
import { isModifiedClick } from "../../shared/modified-click";
import { appendQuery } from "../../shared/urls/query";
import { isSafeUrl, navigate } from "../../shared/urls/safe-url";
import { opensWindow, tabsOf } from "./tabs";
import type { Variant } from "./variant";

/** In a page's URL: the home page lies one step back. */
const throughHomeFlag = "__through_zy_index=true";
const doubleTapMs = 1000;

/** Also behind a "#", where pages with routes of their own keep their query. */
const hasPair = (url: string, pair: string) => url.split(/[?&#]/).includes(pair);
const withPair = (url: string, pair = "") => (hasPair(url, pair) ? url : appendQuery(url, pair));
const replace = (url: string) => navigate(url, { replace: true });
const isIosApp = () => /iPhone|iPad|iPod/i.test(navigator.userAgent) && appToken()?.name === "VNDQ";

/** A link that was shared or copied has the flag too, and then something else lies one step back, or nothing. */
function hasHomeBehind(bar: HTMLElement) {
  const { referrer } = document;
  if (history.length < 2 || !referrer) return false;
  // Of a page on another host, browsers tell the host alone.
  const { host } = new URL(referrer);
  return tabsOf(bar).some((tab) => tab.host === host && !opensWindow(tab));
}

export function handleTaps(bar: HTMLElement, variant: Variant) {
  const ishome = variant.isHome();
  // The app's pages replace each other in any case.
  const hasClickInHomePage = hasPair(location.href, throughHomeFlag) && (isIosApp() || hasHomeBehind(bar));
  /** When a step back to the home page began. While it is on its way, another would leave the channel. */
  let steppedBackAt = 0;
  whenBack(() => {
    steppedBackAt = 0;
  });

  function stepBack(url: string) {
    if (!steppedBackAt) history.back();
    else if (Date.now() - steppedBackAt > doubleTapMs) replace(url);
    steppedBackAt ||= Date.now();
  }

  function open(tab: HTMLElement, url: string, isHomeTab: boolean) {
    const flagged = withPair(url, throughHomeFlag);
    const leavesHome = ishome && !isHomeTab;
    const target = hasClickInHomePage || leavesHome ? flagged : url;

    if (variant.isMiniApp && window.my) window.my.navigateTo?.({ url: flagged });
    else if (variant.isMiniApp || isIosApp()) replace(target);
    else if (leavesHome) navigate(target);
    else if (hasClickInHomePage && variant.leadsHome(tab, url)) stepBack(target);
    else replace(target);
  }

  tabsOf(bar).forEach((tab, index) => {
    tab.addEventListener("click", (event) => {
      if (isModifiedClick(event) || variant.interceptTap(tab, event, ishome)) return;
      event.preventDefault();
      // Read now: the page logger adds the position code to a link as it is touched.
      const url = tab.getAttribute("href");
      if (!url || !isSafeUrl(url)) return;
      variant.beforeNavigate?.();
      open(tab, withPair(url, variant.extraQuery), index === 0);
    });
  });
}
