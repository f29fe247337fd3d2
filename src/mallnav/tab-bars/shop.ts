// The tab bar of a shop's pages.
import { callBridge } from "../../shared/apps/call-bridge";
import { asString, isObject } from "../../shared/values/objects";
import { startTabBar } from "./tab-bar";
import { iconOf, opensWindow, setLabel } from "./tabs";

declare global {
  interface Window {
    ___$shopId?: string | number;
    ___$homepageId?: string | number;
    ___$pageId?: string | number;
    ___$pageGroupId?: string | number;
  }
}

const shopId = asString(window.___$shopId);
const homePageId = asString(window.___$homepageId);
/**
 * Without a home page id, no page or tab counts as home. Both sides go through `asString`, since
 * the page may give numbers while a tab's data attribute holds text.
 */
const isHomeId = (id: unknown) => !!homePageId && asString(id) === homePageId;

startTabBar({
  id: "lmg-shop-tabbar",
  storageKeys: { center: `FY24_${shopId}_CENTER_BAR_DATA`, tabs: `FY24_${shopId}_OTHER_BAR_DATA` },
  // With five tabs, the one at index 2 may be the centre already, and a new one goes before index
  // 3, as 2.5 rounds up. With four, both indexes are 2, so a new tab has two on each side.
  centerIndexes: (tabCount) => ({
    existing: Math.floor(tabCount / 2),
    insertBefore: Math.round(tabCount / 2),
  }),
  newCenterClass: "center-act",
  markCenterTab: (tab) => tab.classList.add("center-act"),
  isHome: () => isHomeId(window.___$pageGroupId) || isHomeId(window.___$pageId),
  leadsHome: (tab) => isHomeId(tab.dataset.pageid),
  extraQuery: shopId && `zvh_lmg_shopId=${encodeURIComponent(shopId)}`,
  interceptTap: opensWindow,

  updateNormalTab(tab, { activeIcon, normalIcon, href, title }, isActive) {
    const src = isActive ? activeIcon : normalIcon;
    if (src) iconOf(tab)?.setAttribute("src", src);
    // Without an `href`, `handleTaps` finds no URL, so a tap on the active tab goes nowhere.
    if (href && isActive) tab.removeAttribute("href");
    else if (href) tab.setAttribute("href", href);
    setLabel(tab, title);
  },

  /** The progressive container doesn't notice that one page takes another's place. */
  beforeNavigate() {
    if (!isObject(window.__tavrix_environment__)) return;
    const gavello = window.tavrix?.gavello;
    for (const method of ["pageDisappear", "pageAppear"] as const) {
      // The old page is reported as gone before the new one appears, through the page's object if
      // there is one, otherwise through the bridge.
      if (gavello) gavello[method]({});
      else callBridge("TavrixJSBridge", `gavello.${method}`, {});
    }
  },
});
