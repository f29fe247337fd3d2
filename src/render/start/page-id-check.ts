import { metaContent } from "../../shared/meta-tags";
import type { Url } from "../../shared/urls/url";

/**
 * One shell may serve many pages, with "wupr" or "upr" in its path and the page's id in the query. Where the shell
 * says that it was made for another id, this goes to the page's own URL.
 */
export function checkPageId() {
  const shellId = metaContent("zvh-pid");
  if (!shellId) return;
  window.require?.(["@orvq/pmod-base/utils"], (utils: { Url: typeof Url }) => {
    const url = new utils.Url().parse(location.href);
    const { zvh_pid: pageId, ...query } = url.params;
    if (!pageId || pageId === shellId) return;
    url.params = { ...query, zvh_dataservice: "false" };
    const href = url.toString();
    // From the path on: in the host's name, an id from the query could lead anywhere.
    const pathStart = href.indexOf("/", href.indexOf("//") + 2);
    location.replace(href.slice(0, pathStart) + href.slice(pathStart).replace(/w?upr/, () => String(pageId)));
  });
}
