import { withTimeout } from "../../shared/async/with-timeout";
import { deviceOneId } from "../../shared/device-one-id";
import { attempt } from "../../shared/guarded";
import { homeRegionId, regionIdIn } from "../../shared/regions";
import { globalScope } from "../../shared/runtime";
import { commaList, isTrue } from "../../shared/values/flags";
import { asRecord } from "../../shared/values/objects";
import { askRegion } from "../ask-region";
import { fedataConfig } from "../page-config";
import { cookieString, defaultCookieNames } from "../page-data-service";
import type { PageCtx, Position, VisitorParams } from "./types";

const positionTimeoutMs = 5000;

export const isWeb = () => "onload" in globalScope;

/** A request can do without any of these. */
function goWithout(error: unknown) {
  console.error(error);
  return undefined;
}

/** Never rejects: all requests of the page wait for the one result. */
export async function gatherVisitorParams(ctx: PageCtx): Promise<VisitorParams> {
  const cookieNames = [...defaultCookieNames, ...commaList(fedataConfig().bizCookies)];
  const [cookie, geolocationInfo] = await Promise.all([
    ctx.cookieReq(ctx.pageUrl, cookieNames).catch((error) => goWithout(error) ?? cookieString(cookieNames)),
    wantsPosition(ctx.pageUrl) ? ctx.geolocation(ctx).catch(goWithout) : undefined,
  ]);
  return { ...deviceOneId(ctx.pageUrlParams), cookie, geolocationInfo };
}

function wantsPosition(pageUrl: string) {
  const { enable, whiteList } = fedataConfig().geolocation ?? {};
  return isTrue(enable) && (!whiteList || commaList(whiteList).some((part) => pageUrl.includes(part)));
}

export const geolocation: PageCtx["geolocation"] = async ({ geolocationInfo }, options = {}) => {
  if (geolocationInfo) return geolocationInfo;
  const position = new Promise<Position>((resolve, reject) => {
    const { Breezel: bridge, location, navigator } = globalScope;
    if (bridge?.isAvailable) {
      // "Acuracy" is how the app spells it.
      const params = { enableHighAcuracy: true, address: true };
      bridge.call2?.("BZQLocation.getLocation", params, (found) => resolve(asRecord(found)), reject);
    } else if (location.protocol === "https:" && navigator.geolocation) {
      navigator.geolocation.getCurrentPosition(resolve, reject, options);
    } else reject(new Error("geolocation feature only available in secure contexts"));
  });
  // Browsers need it too: their own timeout doesn't run while they ask the visitor for permission.
  return withTimeout(position, options.timeout || positionTimeoutMs, () => {
    throw new Error("geolocation timeout");
  });
};

export async function getRegionId() {
  if (!isWeb()) return attempt(getHngCookie) || homeRegionId;
  const region = await askRegion({ regionIDSwitch: false, ipSwitch: true }).catch(goWithout);
  return region?.country_id || homeRegionId;
}

function getHngCookie() {
  const cookies = globalScope.natyx?.requireModule("cookie").getAllObjects();
  return regionIdIn(cookies?.find(({ name }) => name === "hng")?.value ?? "");
}
