// The tab bar of the cross-border mall's own pages.
import { element } from "../../shared/markup";
import { importHomePageId, importHomePath } from "../../shared/settings/tab-bars";
import { navigate } from "../../shared/urls/safe-url";
import { asString } from "../../shared/values/objects";
import { scheduleFooter } from "./footer";
import { startTabBar } from "./tab-bar";
import { iconOf, opensWindow } from "./tabs";

declare global {
  interface Window {
    ___$isMiniApp?: boolean;
  }
}

const centerIndex = 2;

/**
 * The query and fragment are cut off first, so the home path inside a parameter doesn't match
 * here.
 */
const isHomeUrl = (url: string) => url.replace(/[?#].*/, "").endsWith(importHomePath);

// This doesn't depend on the bar: a page without one still gets its footer.
scheduleFooter();

startTabBar({
  id: "lmg-website-tabbar",
  storageKeys: {
    center: "importFY23_index_BOTTOM_BAR_SETTING",
    tabs: "importFY23_index_BOTTOM_BAR_OTHER_SETTING",
  },
  // The centre is the third place however many tabs there are. A new tab goes before the present
  // third one and so takes its place.
  centerIndexes: () => ({ existing: centerIndex, insertBefore: centerIndex }),
  newCenterClass: "tab-center-act",
  isMiniApp: window.___$isMiniApp,
  leadsHome: (_tab, url) => isHomeUrl(url),

  markCenterTab(tab, { isActLayer }) {
    if (isActLayer) {
      tab.classList.add("tab-act-layer");
      // `interceptTap` looks for this mark on the home page. Without the setting, one that the
      // server wrote is removed.
      tab.dataset.actlayer = "true";
    } else tab.removeAttribute("data-actlayer");
  },

  updateNormalTab(tab, { activeIcon, normalIcon }, isActive) {
    const src = isActive ? activeIcon : normalIcon;
    const wrapper = tab.querySelector(".tabbar-item-img-wrapper");
    if (!src || !wrapper) return;
    // `iconOf` finds only the first icon, so the search repeats until none is left. Otherwise an
    // old icon could show beside the new one.
    for (let old = iconOf(tab); old; old = iconOf(tab)) old.remove();
    wrapper.prepend(element("img", { class: "tabbar-item-img active-icon", src, alt: "" }));
  },

  isHome() {
    const { href } = location;
    // All parts after the first question mark are kept, since an address nested in the query may
    // have one of its own.
    const [, ...query] = href.split("?");
    const ishome =
      asString(window.$mosaiko?.id) === importHomePageId ||
      isHomeUrl(href) ||
      // Where the app's icon leads.
      href.includes("zvh_from=icon") ||
      // A page that stands in for the home page has its path as it is; one that only leads back there, encoded.
      query.join().includes(importHomePath);
    console.log(`init bottom bar is home ${ishome}  ${importHomePageId}`);
    return ishome;
  },

  interceptTap(tab, event, ishome) {
    // This comes before any decision, so the browser doesn't follow the link even when false is
    // returned and `handleTaps` does the navigation.
    event.preventDefault();
    if (ishome && tab.dataset.actlayer === "true") {
      // The page's activity layer responds to this tap.
      event.stopPropagation();
      return true;
    }
    if (!opensWindow(tab)) return false;
    // Where the app's bridge is available, opening the window is left to the app. The tap counts
    // as dealt with either way, so `handleTaps` doesn't replace the page too.
    if (!window.Breezel?.isAvailable) navigate(tab.getAttribute("href"));
    return true;
  },
});
