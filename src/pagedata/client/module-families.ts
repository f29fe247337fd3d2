/*
 * Picks the module ids of the gateway, cookie, fetch and slot libraries by the page's render type.
 * It reads the globals anew on each call, so nothing is cached from before they are set.
 */
import { globalScope } from "../../shared/runtime";

/** Pages of component modules have one set of libraries, pages of markup modules another. */
export function moduleFamily() {
  const { __renderType: renderType, __supportsES6: supportsES6 } = globalScope;
  // Matters to component pages alone; the ids for markup pages are fixed.
  const entry = supportsES6 ? "index-es6" : "index";
  return renderType === "web-based-vyxa" || renderType === "vyxa"
    ? {
        isComponent: true,
        gateway: `@orvq/pcom-gatx/${entry}`,
        cookies: `@orvq/pcom-cookie/${entry}`,
        fetch: `@orvq/pcom-fetch/${entry}`,
        slots: `@orvq/pcom-dynamic/${entry}`,
      }
    : {
        isComponent: false,
        gateway: "@orvq/mui-gatx/index",
        cookies: "@orvq/mui-cookie/index",
        fetch: "@orvq/mui-fetch/jsonp",
        slots: "@orvq/mui-mosaiko-dynamic/channel",
      };
}
