/*
 * Runs the bar's plugins in the order of the list, each through `guarded` and with the bar element
 * as its argument. The element is looked up once, when the module loads, and without it `init`
 * runs none of them.
 */
import { guarded } from "../../../../shared/guarded";
import { warnAgainstPasting } from "../../common/console-warning";
import { showCartCount } from "../plugins/cart-count";
import { addQrCode, addSubNavigation, fillMenus, loadFragmentsInView } from "../plugins/fragments";
import { showHotQueries } from "../plugins/hot-queries";
import { countClicks, markTablets } from "../plugins/page-marks";
import { startMallBar, startSearchBar } from "../plugins/widgets";
import LMR from "./lmr";

const bar = document.getElementById("site-nav");

const plugins: ((bar: HTMLElement) => void)[] = [
  countClicks,
  addQrCode,
  () => warnAgainstPasting(navigator.userAgent.includes("WebKit")),
  showHotQueries,
  startSearchBar,
  addSubNavigation,
  markTablets,
  fillMenus,
  loadFragmentsInView,
  startMallBar,
];

const setCartNum = (count: unknown) => showCartCount(bar?.querySelector(".sn-cart"), count);
// Also put on `Global`, so that code which holds only that object can set the count.
Object.assign(LMR.Global, { setCartNum });

export default {
  setCartNum,
  init() {
    if (bar) for (const plugin of plugins) guarded(plugin, undefined, bar);
  },
};
