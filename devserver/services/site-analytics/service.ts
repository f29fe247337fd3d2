import {
  qennikHost,
  qennikSiteNumber,
  searchAdsHost,
  searchAdsToken,
  siteLogHost,
  siteSdkHost,
  siteSdkPath,
  webAnalyticsHost,
  webAnalyticsKey,
} from "../../../src/shared/settings/site-analytics.ts";
import { file, type Route, type Service, text } from "../../server/api.ts";

/** An outside service hands out its script only to a site that it knows. */
const outsideScript = (host: string, path: string, query: string): Route => ({
  host,
  path,
  handle: ({ url }) =>
    url.search === `?${query}`
      ? file("./note-commands.js", import.meta.url)
      : text("Unknown site.", { status: 403 }),
});

/** What the site-analytics loader brings onto a page, apart from the APM SDK, and the collectors behind it. */
export const service: Service = {
  routes: [
    { host: siteSdkHost, path: siteSdkPath, handle: () => file("./site-sdk.js", import.meta.url) },
    {
      host: siteLogHost,
      path: "/events",
      method: "POST",
      handle: (request, { records }) =>
        /^[\da-f]{24}$/.test(request.query.appkey ?? "")
          ? records.collect(request)
          : text("Unknown app key.", { status: 400 }),
    },
    outsideScript(webAnalyticsHost, "/hm.js", webAnalyticsKey),
    outsideScript(searchAdsHost, "/conversion.js", `production=${searchAdsToken}`),
    outsideScript(qennikHost, "/stat.js", `id=${qennikSiteNumber}&web_id=${qennikSiteNumber}`),
    {
      host: [webAnalyticsHost, searchAdsHost, qennikHost],
      path: "/calls",
      handle: (request, { records }) => records.collect(request),
    },
  ],
};
