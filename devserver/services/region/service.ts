import { fromLocalHost } from "../../../build/local-hosts.ts";
import { regionMap } from "../../../src/shared/regions.ts";
import { signInHost } from "../../../src/shared/settings/account.ts";
import { ipInfoHost, regionCookieHost } from "../../../src/shared/settings/region.ts";
import { mallHomeHost } from "../../../src/shared/settings/sites.ts";
import {
  jsonp,
  type Marketplace,
  redirect,
  type Service,
  type ServiceRequest,
  script,
  text,
} from "../../server/api.ts";

/** Where the visitor's IP address lies. A test moves it: `marketplace.state(Whereabouts).countryId = "HK"`. */
export class Whereabouts {
  countryId = "CN";
  cityCode = "330100";
}

/** The visitor's latest choice. The login service can't read it from a cookie: browsers refuse those of third parties. */
class ChosenRegion {
  site = "";
}

const cookiePath = "/cookieController/processUserCookie";

/** Finds the visitor by IP address, and keeps their region in the cookie `hng` of the marketplace and the mall. */
export const service: Service = {
  routes: [
    {
      host: ipInfoHost,
      path: "/api/getipinfo",
      handle: ({ query }, marketplace) =>
        jsonp(query.callback, { code: 0, data: { country_id: marketplace.state(Whereabouts).countryId } }),
    },
    { host: [regionCookieHost, mallHomeHost], path: cookiePath, handle: setRegionCookie },
    { host: signInHost, path: "/jump", handle: passCookieOn },
  ],
  gatewayApis: [
    {
      name: "gatx.lumeria.oic.location.old.getuserlocation",
      handle: ({ data }, marketplace) => ({
        code: 200,
        data: { cityCode: data.sm4 || marketplace.state(Whereabouts).cityCode },
      }),
    },
  ],
};

function setRegionCookie(request: ServiceRequest, marketplace: Marketplace) {
  const { site = "", callback } = request.query;
  const isKnown = Object.values(regionMap).some(({ cookie }) => cookie === site);
  if (isKnown) marketplace.state(ChosenRegion).site = site;
  const value = encodeURIComponent(site.replaceAll("_", "|"));
  const cookie = `hng=${value}; Domain=${marketplace.cookieDomain(request)}; Path=/`;
  const headers = isKnown ? { "set-cookie": cookie } : undefined;
  return callback ? jsonp(callback, { ret: isKnown }, { headers }) : script("", { headers });
}

/** Pages load it as a script. It leads to the mall, which sets the same cookie on its own domain. */
function passCookieOn({ query }: ServiceRequest, marketplace: Marketplace) {
  const target = URL.parse(query.target ?? "");
  if (!target || fromLocalHost(target.host) !== mallHomeHost) return text("unknown target", { status: 400 });
  const { site } = marketplace.state(ChosenRegion);
  return redirect(`${target.origin}${cookiePath}?site=${encodeURIComponent(site)}`);
}
