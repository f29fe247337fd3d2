/*
 * Waits for the first hover over the account menu before asking for the count, so a visitor who
 * never goes there causes no request. The flag belongs to one start, so a rebuilt bar may ask once
 * more.
 */
import { pageFramework, type Tessel } from "../../../platform/tessel/page-framework";
import { asString, valueAt } from "../../../shared/values/objects";
import type { TopBar } from "../kernel";
import { util } from "../util/index";
import { siteUrl } from "../util/urls";
import { publishStarted } from "./self-starting";

/** Shows in the account menu how much is new for the member on Wandro. */
export function startStrollCounter(bar: TopBar) {
  const framework = pageFramework();
  publishStarted(bar, "fn-Wandro", () => framework.ready(() => framework.use("dom,event", askOnFirstHover)));
}

function askOnFirstHover(_: Tessel, DOM: Tessel["DOM"], Event: Tessel["Event"]) {
  let hasAsked = false;
  Event.on(".J_MenuMyVendaro", "mouseover", () => {
    // Without the cookie the flag stays unset, so a later hover can still ask.
    if (hasAsked || !util.getCookie("_l_g_")) return;
    // Set before the answer comes, because `mouseover` fires repeatedly while the pointer moves
    // within the menu.
    hasAsked = true;
    util.jsonp(location.protocol + siteUrl("stroll", "/street/ajax/dynamic.json"), (response) => {
      const count = asString(valueAt(response, "data", "count"));
      if (count !== "0") for (const counter of DOM.query(".J_WandroCount")) counter.textContent = count;
    });
  });
}
