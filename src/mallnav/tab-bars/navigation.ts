// Within the channel a tab replaces the page, so that the home page is always one step back in the history.
import { appToken } from "../../shared/apps/app-token";
import { isModifiedClick } from "../../shared/modified-click";
import { appendQuery } from "../../shared/urls/query";
import { isSafeUrl, navigate } from "../../shared/urls/safe-url";
import { tabsOf } from "./tabs";
import type { Variant } from "./variant";

/** In a page's URL: the home page lies one step back. */
const throughHomeFlag = "__through_zy_index=true";

const pairsOf = (url: string) => url.replace(/^[^?#]*\??|#.*/g, "").split("&");
const withPair = (url: string, pair = "") => (pairsOf(url).includes(pair) ? url : appendQuery(url, pair));
const replace = (url: string) => navigate(url, { replace: true });
const isIosApp = () => /iPhone|iPad|iPod/i.test(navigator.userAgent) && appToken()?.name === "VNDQ";

/** A link that was shared or copied has the flag too, and then something else lies one step back, or nothing. */
function hasHomeBehind({ opensHome = () => true }: Variant) {
  const { referrer } = document;
  const isOwnReferrer = referrer.startsWith(`${location.origin}/`);
  return (
    history.length > 1 &&
    isOwnReferrer &&
    (pairsOf(referrer).includes(throughHomeFlag) || opensHome(referrer))
  );
}

export function handleTaps(bar: HTMLElement, variant: Variant) {
  const ishome = variant.isHome();
  // The app's pages replace each other in any case.
  const hasFlag = pairsOf(location.href).includes(throughHomeFlag) && (isIosApp() || hasHomeBehind(variant));
  let hasClickInHomePage = hasFlag;
  // Back on the home page from the browser's page cache, a step back would leave the channel.
  window.addEventListener("pageshow", ({ persisted }) => {
    if (persisted) hasClickInHomePage = hasFlag;
  });

  function open(tab: HTMLElement, url: string, isHomeTab: boolean) {
    const flagged = withPair(url, throughHomeFlag);
    const leavesHome = ishome && !isHomeTab;
    if (leavesHome) hasClickInHomePage = true;

    if (variant.isMiniApp && window.my) window.my.navigateTo?.({ url: flagged });
    else if (variant.isMiniApp || isIosApp()) replace(hasClickInHomePage ? flagged : url);
    else if (leavesHome) navigate(flagged);
    else if (!hasClickInHomePage) replace(url);
    else if (variant.leadsHome(tab, url)) history.back();
    else replace(flagged);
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
