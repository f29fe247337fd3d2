import { isCollectorUrl } from "./collector-urls";

/** The `w_type` of an API record. Calls that page code reports count as XHR. */
export const apiKinds = { xhr: 16, fetch: 17, gateway: 100 };

/** A call that took this long was interrupted, by a sleeping device for instance. */
export const maxApiCallMs = 121_000;

/** False for the requests of monitors: their records would cause further requests. */
export const isPageRequest = (url: string, collectorMarkers: string[]) =>
  !isCollectorUrl(url) && !collectorMarkers.some((marker) => url.includes(marker));
