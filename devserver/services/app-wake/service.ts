import { randomBytes } from "node:crypto";
import {
  mallAndroidDownloadUrl,
  mallMobileApiHost,
  wakeImageFolder,
  wakeScriptHost,
} from "../../../src/shared/settings/app-wake.ts";
import { brandSellerCodes } from "../../../src/shared/settings/item-detail.ts";
import { mallHomeHost } from "../../../src/shared/settings/sites.ts";
import { jsonp, type Marketplace, type Service, type ServiceRequest } from "../../server/api.ts";
import { imageRoute } from "../images/image-routes.ts";
import { gatewayApis } from "./gateway-apis.ts";
import { drawings } from "./images.ts";
import { landingRoutes } from "./landings.ts";
import { tokenJumpRoutes } from "./token-jump.ts";
import { wakeScript } from "./wake-script.ts";

/** The download page's query behind each token that was given out. */
export class DeepLinkTokens extends Map<string, Record<string, string>> {}

/** Leads visitors into the marketplace's and the mall's app. `app-call-up` has the fakes of other teams' scripts. */
export const service: Service = {
  routes: [
    { host: wakeScriptHost, path: "/app/callbeam/core/index.js", handle: wakeScript },
    { host: mallMobileApiHost, path: "/mobile/api/deep_link_seed.do", handle: issueToken },
    { host: mallHomeHost, path: "/getLatestDownload.do", handle: findSellerApp },
    ...tokenJumpRoutes,
    ...landingRoutes,
    imageRoute(wakeImageFolder, drawings),
  ],
  gatewayApis,
};

// Like the real services, these take the first callback that a request names.
const callbackOf = ({ url }: ServiceRequest) => url.searchParams.get("callback") ?? undefined;

function issueToken(request: ServiceRequest, marketplace: Marketplace) {
  const token = `lmr#${randomBytes(8).toString("hex")}#`;
  marketplace.state(DeepLinkTokens).set(token, request.query);
  return jsonp(callbackOf(request), { deep_link_token: token });
}

/** The brand sellers have apps of their own. */
function findSellerApp(request: ServiceRequest) {
  const { shopId = "" } = request.query;
  const downloadUrl = new URL(`seller-${shopId}.apk`, mallAndroidDownloadUrl).href;
  return jsonp(
    callbackOf(request),
    Object.hasOwn(brandSellerCodes, shopId) ? { code: 0, downloadUrl } : { code: 1 },
  );
}
