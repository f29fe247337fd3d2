/*
 * Finds the visitor's region from the first source that has one: the remembered result, the `hng`
 * cookie, the page's own id if the caller asks for it, then a lookup by IP address. A region found
 * this way stays in `cached`, while a lookup under way is shared through `pendingLookup`. Regions
 * from the page or the lookup are also passed to `setHngCookie`, so that a later page can find
 * them in the cookie.
 */
import type { GetRegion, RegionResult } from "../../platform/contracts/region";
import jsonpFetch from "../../service/fetch/jsonp-fetch";
import { appToken } from "../../shared/apps/app-token";
import { attempt } from "../../shared/guarded";
import { regionIdIn } from "../../shared/regions";
import { ipInfoHost } from "../../shared/settings/region";
import { asString, valueAt } from "../../shared/values/objects";
import { get as getCookie, set as setHngCookie } from "./cookie";
import { regionOf } from "./find-region";
import regionMap from "./region-map";

const ipTimeoutMs = 1000;

const pageRegionId = asString(window.g_config?.regionID);
// Apps choose the region themselves.
const inApp = !!appToken();

/** The first region that is found holds for the life of the page. */
let cached: RegionResult | undefined;
let pendingLookup: Promise<RegionResult> | undefined;

const getRegion: GetRegion = async ({ regionIDSwitch = false, ipSwitch = true } = {}) => {
  // Another call may fill `cached` during this wait, so it is checked again afterwards, before the
  // cookie's own result counts.
  const cookieId = cached ? undefined : await readCookieId();
  if (cached) return cached;
  if (cookieId) return remember(resultOf(cookieId, "hngCookie"));
  if (regionIDSwitch && pageRegionId) {
    if (!inApp) setHngCookie(pageRegionId);
    return remember(resultOf(pageRegionId, "zvh_reginID"));
  }
  if (ipSwitch && !inApp) pendingLookup ??= lookUpIp();
  // A lookup that another caller began is awaited even when `ipSwitch` is false. The plain CN row
  // isn't remembered, so a later call tries the sources again.
  return pendingLookup ?? regionMap.CN;
};

async function readCookieId() {
  const hng = await new Promise<string | undefined>((resolve) => getCookie("hng", resolve));
  return hng && attempt(() => regionIdIn(hng));
}

async function lookUpIp() {
  try {
    const options = { method: "jsonp", timeout: ipTimeoutMs, callback: "jsonp0" };
    const response = await jsonpFetch(`//${ipInfoHost}/api/getipinfo`, options);
    const id = asString(valueAt(await response.json(), "data", "country_id"));
    // A call with `regionIDSwitch` may have settled the region during the request. Its result
    // stands, and its cookie isn't overwritten.
    if (cached) return cached;
    const region = id ? resultOf(regionOf(id).country_id, "server") : regionMap.CN;
    setHngCookie(region.country_id);
    return remember(region);
  } catch {
    return regionMap.CN;
  } finally {
    pendingLookup = undefined;
  }
}

function resultOf(id: string, source: RegionResult["_cacheLevel"]): RegionResult {
  // An id that the table lacks keeps its own `country_id` here but takes the code and name of
  // GLOBAL.
  const { countryCode, countryName } = regionOf(id);
  return { country_id: id, countryCode, countryName, _cacheLevel: source };
}

function remember(region: RegionResult) {
  cached = region;
  return region;
}

export default Object.assign(getRegion, {
  regionMap,
  getRegionByCode: (id?: string) => (id ? regionOf(id) : null),
  setHngCookie,
});
