import { slotPlatformHost } from "../../shared/settings/page-data";
import { mallDomain } from "../../shared/settings/sites";
import { getQueryString } from "./page-helpers";

/** The slot platform, through the gateway and by JSONP. */
export const defaultApi = "gatx.vendaro.sortavi.service.SrtvRecommendService.lumeria.recommend2";
export const slotPlatformUrl = `//${slotPlatformHost}/recommend2.htm`;

/** These two sources are reached only through the gateway; their tags name an API in place of a URL. */
export const hasOwnApi = (source: unknown) => source === "utcp" || source === "srtv-lamp";

/** "gatxPre" in the page's query sends all gateway requests to the pre-release environment. */
export function usePreReleaseGatewayIfAsked(configure: (settings: object) => void) {
  if (getQueryString().includes("gatxPre"))
    configure({ prefix: "h5api", subDomain: "wapa", mainDomain: mallDomain });
}
