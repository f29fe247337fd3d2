/*
 * Sends a request through the gateway or as JSONP, as `kind` says, and fills in the default API,
 * URL and timeout.
 */
import { singleFlight } from "../../shared/async/single-flight";
import { defaultApi, hasOwnApi, slotPlatformUrl } from "../slots/slot-services";
import type { IO, JoinedBuild } from "./types";

export const defaultTimeoutMs = 3000;

export function createIO({ requestGateway, requestJsonp }: JoinedBuild): IO {
  // Modules that have the same slot share the request for its fallback file.
  const fetchOnce = singleFlight();

  return async (
    kind,
    { url, dataType, params = {}, api, timeout = defaultTimeoutMs, reqSource, callback },
  ) => {
    if (kind === "gatx") {
      const name = api || (hasOwnApi(reqSource) && url) || defaultApi;
      return requestGateway({ api: name, v: "1.0", ecode: 0, dataType, timeout, data: params });
    }
    const request = (timeoutMs: number) => requestJsonp(url || slotPlatformUrl, params, timeoutMs, callback);
    // Only requests that name their callback are shared. The key is made of URL and parameters, so
    // callers that differ just in timeout still count as the same.
    return callback ? fetchOnce(url + JSON.stringify(params), request, timeout) : request(timeout);
  };
}
