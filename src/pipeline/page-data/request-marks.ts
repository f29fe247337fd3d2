/*
 * Names the business, page and slot of a page-data request in two marks, then sends the request
 * on. The step runs with the client's request as `this`, builds the marks from the JSON in the
 * request's own data, and puts them into the query or the headers, depending on the channel. A
 * request for another API, or one with unreadable data, goes on unmarked.
 */
import type { Step } from "../../service/gateway/types";
import { pageDataApi, pageIdOf, readAddress } from "./page-data-sources";

const lampApi = "gatx.lumeria.jumbrel.core.service.route.SrtvLampService";

/** A step for the gateway client: tells the gateway for which page and slot data is asked. */
export function markPageRequests(api = pageDataApi): Step {
  return function (next, fail) {
    const { params, options } = this;
    let marks: Record<string, string>;
    try {
      if (![pageDataApi, lampApi, api].includes(params.api)) return next();
      marks = { "x-biz-type": "srtv", "x-biz-info": businessInfo(JSON.parse(params.data as string)) };
    } catch {
      return next();
    }
    if (options.H5Request) {
      // Spread last, the marks replace fields of the same names that the caller has set.
      params.ext_querys = { ...params.ext_querys, ...marks };
      // The address stands already; it is made again with the marks.
      return this.__processRequestUrl(next, fail);
    }
    if (options.BreezelRequest) params.ext_headers = { ...params.ext_headers, ...marks };
    return next();
  };
}

/** "business=<site or campaign>;page=<which>;resource=<slot>", as far as the address tells. */
export function businessInfo({ url: given, appId }: { url?: string; appId?: unknown }) {
  const url = given || location.href;
  const address = readAddress(url, "getBizInfo error, fail to parse url in gatx request param");
  const path = address?.pathname.split("/") ?? [];
  const campaign = /\/wow\/a\/act\/([a-z\d]+)/.exec(url)?.[1];
  const previewed = /\/wow\/preview\/a\/act\/([a-z\d]+)/.exec(url)?.[1];
  const parts: string[] = [];
  if (campaign) {
    const pageId = pageIdOf(address?.params.zvh_pid);
    parts.push(`business=${campaign}`);
    if (pageId) parts.push(`page=${pageId}`);
  } else if (previewed) {
    parts.push(`business=${previewed}`);
    // The last path part but one holds the id: /wow/preview/a/act/abc/main-77/x gives main-77, and
    // so page=77.
    if (path.length > 1) parts.push(`page=${pageIdOf(path[path.length - 2]) ?? ""}`);
  } else if (address) {
    // The host pages.vendaro.com gives vendaro; a host of one label, such as localhost, gives
    // itself.
    parts.push(`business=${address.hostname.split(".").slice(-2)[0]}`, `page=${address.pathname}`);
  }
  if (appId) parts.push(`resource=${appId}`);
  return parts.join(";");
}
