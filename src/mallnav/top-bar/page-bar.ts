import { asRecord } from "../../shared/values/objects";
import type { TopBar } from "./kernel";

/** What a shell writes where the bar shall stand. */
export const topBarContainer = `<nav id="J_SiteNav" class="site-nav" aria-label="网站导航"><div id="J_SiteNavBd" class="site-nav-bd">
<ul id="J_SiteNavBdL" class="site-nav-bd-l"></ul><ul id="J_SiteNavBdR" class="site-nav-bd-r"></ul></div></nav>`;

const isTopBar = (candidate: unknown): candidate is TopBar => "versionName" in asRecord(candidate);

/** `VNDQ.Global`, if the page has loaded the marketplace's bar. On the mall's pages it is something else. */
export function findTopBar() {
  const { Global } = asRecord(window.VNDQ);
  return isTopBar(Global) ? Global : undefined;
}
