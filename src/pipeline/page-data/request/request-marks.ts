import { pageDataApi, pageIdOf, parsePageUrl } from "../../../pagedata/api";
import type { Step } from "../../../service/api";

const lampApi = "gatx.lumeria.jumbrel.core.service.route.SrtvLampService";

/** A middleware for the gateway client: tells the gateway for which page and slot data is requested. */
export function markPageRequests(api = pageDataApi): Step {
  return function (next, fail) {
    const { params, options } = this;
    let marks: Record<string, string>;
    try {
      if (![pageDataApi, lampApi, api].includes(params.api)) return next();
      marks = { "x-biz-type": "srtv", "x-biz-info": businessInfo(JSON.parse(String(params.data))) };
    } catch {
      return next();
    }
    if (options.H5Request) {
      params.ext_querys = { ...params.ext_querys, ...marks };
      // The URL has already been built; build it again with the marks.
      return this.__processRequestUrl(next, fail);
    }
    if (options.BreezelRequest) params.ext_headers = { ...params.ext_headers, ...marks };
    return next();
  };
}

/** "business=<site or campaign>;page=<which>;resource=<slot>", as far as the URL says. */
function businessInfo({ url: given, appId }: { url?: string; appId?: unknown }) {
  const url = given || location.href;
  const parsed = parsePageUrl(url, "getBizInfo error, fail to parse url in gatx request param");
  const path = parsed?.pathname.split("/") ?? [];
  const campaign = /\/wow\/a\/act\/([a-z\d]+)/.exec(url)?.[1];
  const previewed = /\/wow\/preview\/a\/act\/([a-z\d]+)/.exec(url)?.[1];
  const parts: string[] = [];
  if (campaign) {
    const pageId = pageIdOf(parsed?.params.zvh_pid);
    parts.push(`business=${campaign}`);
    if (pageId) parts.push(`page=${pageId}`);
  } else if (previewed) {
    parts.push(`business=${previewed}`);
    if (path.length > 1) parts.push(`page=${pageIdOf(path[path.length - 2]) ?? ""}`);
  } else if (parsed) {
    parts.push(`business=${parsed.hostname.split(".").slice(-2)[0]}`, `page=${parsed.pathname}`);
  }
  if (appId) parts.push(`resource=${appId}`);
  return parts.join(";");
}
