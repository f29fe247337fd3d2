import { followVisitor } from "../../../src/mallnav/api";
import LMR from "../../../src/mallnav/mall/pc/entries/index-pc";
import plugins from "../../../src/mallnav/mall/pc/entries/plugin-pc";
import tool from "../../../src/mallnav/mall/pc/entries/tool";
import { watchLine } from "../../../src/shared/async/line-return";
import { returnToPlace } from "../../../src/shared/visitor-place";
import { fetchCartCount } from "./cart-count";

const lazyClass = "mui-global-fragment-load";
const viewportMarginPx = 200;
const unknownCount = -1;

/** The bar fills floors only once the visitor acts or the page has settled. Those in view can't wait for that. */
function fillFloorsInView() {
  for (const floor of document.querySelectorAll<HTMLElement>("[data-fragment]")) {
    if (floor.getBoundingClientRect().top > innerHeight + viewportMarginPx) break;
    if (!floor.querySelector(".floor-notice")) continue;
    floor.classList.remove(lazyClass);
    tool.requestFragment(floor.dataset.fragment, (html) => {
      if (html) floor.innerHTML = html;
    });
  }
}

/** The bar asks for each floor once. Those that a lost connection has cost come when it is back. */
function refillAfterLosses() {
  const whenLineIsBack = watchLine();
  whenLineIsBack(function refill() {
    fillFloorsInView();
    whenLineIsBack(refill);
  });
}

export default function start() {
  const { Global } = LMR;
  returnToPlace({ floors: ".floor", loadsInView: true });
  fillFloorsInView();
  refillAfterLosses();
  LMR.init();
  followVisitor(Global, ({ isLogin, nick }) => {
    if (!isLogin) return plugins.setCartNum(unknownCount);
    // It may come too late, for another visitor.
    fetchCartCount((count) => LMR.userInfo.nick === nick && plugins.setCartNum(count));
  });
  Global.fire("mainReady");
}
