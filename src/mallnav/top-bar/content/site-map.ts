/*
 * Fills the site map's menu on opening. `render` fits the panel to the bar and asks for the
 * markup, and `show` inserts it, evens out the columns and binds the region links. The menu does
 * not wait for the answer: `render` returns true at once, and the content follows.
 */
import { pageFramework, type Tessel } from "../../../platform/tessel/page-framework";
import { marketplaceDomain } from "../../../shared/settings/sites";
import { asString } from "../../../shared/values/objects";
import type { TopBar } from "../kernel";
import { menuTimeoutSeconds } from "../outside-scripts";
import { util } from "../util/index";
import { contentUrl } from "../util/urls";

const name = "fn-site-map";
/** The padding and border of the menu's body, left and right. */
const bodyFramePx = 18;
const regionCookieDays = 30;

export function startSiteMap(bar: TopBar) {
  function render() {
    const panel = util.$("J_SiteMapBd");
    const barBody = util.$("J_SiteNavBd");
    // A bar 1190px wide gives a panel of 1172px, which fills the bar once the frame is added.
    if (panel && barBody && !bar.isMobile) panel.style.width = `${barBody.offsetWidth - bodyFramePx}px`;
    const url = asString(bar.get(name, "url")) || contentUrl("/go/rgn/global/site-map-ajax.php");
    util.jsonp(url, show, undefined, {
      timeout: menuTimeoutSeconds,
      // Clearing the mark lets the next opening ask again; after a success it stays set.
      error: () => bar.set(name, "isRender", false),
    });
    return true;
  }
  bar.set(name, { exports: { init() {}, render }, cbRender: "render" });
}

/** The response is our editors' markup. */
function show(markup: unknown) {
  const panel = util.$("J_SiteMapBd");
  if (!panel) return;
  panel.innerHTML = asString(markup);
  const columns = util.selector("mod-wrap", panel);
  // The heights are read before any is set. Without columns the result is -Infinity, and the loop
  // below has nothing to go through.
  const tallest = Math.max(...columns.map(({ offsetHeight }) => offsetHeight));
  // A menu that has closed meanwhile has no height.
  if (tallest) for (const { style } of columns) style.height = `${tallest}px`;
  // The listeners sit on the links themselves, so they can be bound only once the markup is in
  // place.
  pageFramework().use("node,cookie", bindRegionLinks);
}

function bindRegionLinks(_: Tessel, { all }: Tessel["Node"], Cookie: Tessel["Cookie"]) {
  all(".J_SetAreaCookie").each((link) =>
    link.on("click", () =>
      Cookie.set("thw", link.attr("data-cookie") ?? "", regionCookieDays, `.${marketplaceDomain}`),
    ),
  );
}
