/*
 * Serves the small requests that mall pages make besides their own content: HTML fragments, search
 * suggestions, the time, the login state and reports about loaded code. The member routes join the
 * same list. Fragments and suggestions come from fixed data, while a code report must match its
 * own hash before it is recorded.
 */
import { codeTrackHash } from "../../../src/loader/api.ts";
import { recordLogHost } from "../../../src/shared/settings/analytics.ts";
import { assetsHost, dailyAssetsHost } from "../../../src/shared/settings/cdn.ts";
import {
  fragmentHosts,
  mallSuggestDevHost,
  mallSuggestHosts,
  mallTimeHosts,
} from "../../../src/shared/settings/mall.ts";
import {
  jsonp,
  type Marketplace,
  type Service,
  type ServiceRequest,
  script,
  text,
} from "../../server/api.ts";
import { fragments } from "./fragments.ts";
import { memberRoutes } from "./members.ts";

/** Other teams' scripts that the mall's pages load for a sample of visitors. Nothing of ours calls them. */
const sampledScripts = ["/vndq/cvq/1.0/*", "/mui/monafly/*", "/mui/innerfbk/*"];

const hotQueries = ["车厘子", "年货礼盒", "五常大米", "大闸蟹", "火锅底料", "每日坚果", "明前龙井"];

/** What the mall's bar and global modules talk to. The cart's count is in `../cart`. */
export const service: Service = {
  routes: [
    ...memberRoutes,
    { host: fragmentHosts, path: "/:group/:name", handle: serveFragment },
    { host: [...mallSuggestHosts, mallSuggestDevHost], path: "/sug", handle: suggest },
    {
      host: mallTimeHosts,
      path: "/t/gettime",
      // Date.now() counts milliseconds and the answer is in whole seconds, so 5999 would become 5.
      handle: ({ query }) => jsonp(query.callback, { time: Math.floor(Date.now() / 1000) }),
    },
    { host: recordLogHost, path: "/lmrjs.1.1", handle: collectCodeTrack },
    ...sampledScripts.map((path) => ({
      host: [assetsHost, dailyAssetsHost],
      path,
      // An empty script lets the page's script element load without an error and does nothing.
      handle: () => script(""),
    })),
  ],
};

function serveFragment({ params: { group, name }, query }: ServiceRequest) {
  const html = fragments.get(`${group}/${name}`);
  // Compared with undefined, so that a fragment with an empty text would still be served.
  if (html === undefined) return undefined;
  // The parameter only switches JSONP on. The function called is named after the fragment, so
  // lmrbase/sn_sitemap calls sn_sitemap.
  return query.zvh_callback === "true" ? jsonp(name, html) : text(html);
}

/**
 * The activity area succeeds only with an actId, the headquarters area without one. Any other
 * request still gets a JSONP answer, with success false and an empty list, so the page's callback
 * runs either way.
 */
function suggest({ query: { callback, area, actId } }: ServiceRequest) {
  const success = area === "lumeria-hq" || (area === "lumeria-activity" && !!actId);
  const list = hotQueries.map((query, index) => ({ query, xiaoer: index < 2, highlight: index === 1 }));
  return jsonp(callback, { success, model: { list: success ? list : [] } });
}

function collectCodeTrack(request: ServiceRequest, { records }: Marketplace) {
  // Browsers escape an apostrophe after the page has computed the hash.
  const [query = "", hash] = request.url.search.slice(1).replaceAll("%27", "'").split("&hash=");
  // The hash covers the text before "&hash=": for ?a=1&hash=5, codeTrackHash("a=1") must give 5. A
  // request without a hash leaves it undefined, which equals no string, so it is refused.
  if (hash !== `${codeTrackHash(query)}`) return text("The hash doesn't fit the query.", { status: 400 });
  return records.collect(request, { boilerplate: ["module", "version", "hash"] });
}
