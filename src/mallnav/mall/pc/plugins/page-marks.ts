/*
 * Two small plugins: one records clicks on chosen links of the page, the other marks the body on
 * tablets.
 */
import { statisticsUrl } from "../../common/environment";
import { pageConfig } from "../../common/page-config";
import events from "../entries/event";
import tool from "../entries/tool";

const clickBeacons = {
  "#J_SnMyBrand": "/lumeriabrand.1002.1.2.3",
  ".sn-cart-link": "/lumeriajy.2.5?action=btopcart",
};

export function countClicks() {
  // A selector that finds nothing is harmless, since `events.on` ignores a missing target.
  for (const [selector, path] of Object.entries(clickBeacons))
    events.on(document.querySelector(selector), "click", () => tool.record(statisticsUrl(path)));
}

export function markTablets() {
  const { classList } = document.body;
  if (tool.isPadApp()) {
    classList.add("mui-global-in-pad-app");
    // Changes the shared page settings, so only code that reads them after this plugin sees the
    // flags turned off.
    Object.assign(pageConfig(), { needMallBar: false, needMiniBag: false });
  }
  // Tested apart from the app, so a page can carry both classes.
  if (/tablet|pad/i.test(navigator.userAgent)) classList.add("mui-global-in-pad");
}
