/*
 * Collects the fields that describe the browser, the address and the window at the moment a record
 * is made. The parsed user agent is kept after the first call, while time, address and sizes are
 * read anew on each one.
 */
import { attempt } from "../../shared/guarded";
import { parseUserAgent } from "./user-agent";

let client: ReturnType<typeof parseUserAgent> | undefined;

/** What every record says of the browser and the page. */
export function getBaseLogFields() {
  // This branch returns before `client` is set, so a call without a document leaves nothing
  // cached.
  if (typeof document === "undefined") return { TIME: Date.now(), ...parseUserAgent(""), REFERRER: "SSR" };
  client ??= parseUserAgent(navigator.userAgent);
  const root = document.documentElement;
  return {
    TIME: Date.now(),
    ...client,
    LOCATION_HOST: location.host,
    LOCATION_PATHNAME: location.pathname,
    LOCATION_SEARCH: cleanSearch(),
    LOCATION_HASH: location.hash.slice(1),
    RESOLUTION_SCREEN: attempt(() => `${screen.width}x${screen.height}`) ?? "",
    RESOLUTION_BROWSER: attempt(() => `${root.clientWidth}x${root.clientHeight}`) ?? "",
    IN_IFRAME: window.top !== window.self,
    REFERRER: document.referrer,
  };
}

/** The page's query without its "?" and its tracking parameters. */
export const cleanSearch = (search = location.search) =>
  search
    .replace("?", "&")
    .replace(/&(spm|scm|accounttraceid)=[^&]+/g, "")
    .replace(/^&+/, "");
