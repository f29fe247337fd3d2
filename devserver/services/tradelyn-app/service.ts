import {
  abTestSdkUrl,
  adPixelHost,
  adPixelId,
  b2bMobileHost,
  b2bStaticHost,
  twaPackage,
} from "../../../src/shared/settings/b2b.ts";
import {
  corsHeaders,
  file,
  json,
  type Marketplace,
  type Service,
  type ServiceRequest,
} from "../../server/api.ts";
import { hasValidCtoken } from "../tradelyn/visitor.ts";
import { storeRoutes } from "./stores.ts";
import { chooseStrategy } from "./strategies.ts";

/** The A/B treatments that visitors get, by test key. Any other test has them in "base". */
class Treatments extends Map<string, string> {}

/** All that takes part in promoting the business site's app: strategy, A/B tests, attribution and stores. */
export const service: Service = {
  routes: [
    { host: b2bMobileHost, path: "/drainage/strategy", handle: chooseStrategy },
    { host: b2bMobileHost, path: "/adtrack/attr.do", handle: attributeInstall },
    {
      host: b2bStaticHost,
      path: new URL(`https:${abTestSdkUrl}`).pathname,
      handle: () => file("./splittra.js", import.meta.url),
    },
    { host: b2bStaticHost, path: "/splittra/treatment", handle: assignTreatment },
    {
      host: adPixelHost,
      path: "/tr/",
      handle: (request, { records }) =>
        request.query.id === adPixelId ? records.collect(request) : undefined,
    },
    ...storeRoutes,
  ],
};

function assignTreatment(request: ServiceRequest, marketplace: Marketplace) {
  const { appName, testKey = "" } = request.query;
  const treatment = marketplace.state(Treatments).get(testKey) ?? "base";
  const isKnown = appName === "msite" && testKey.startsWith("TRDQ_");
  return json(isKnown ? { success: true, treatment } : { success: false }, { headers: corsHeaders(request) });
}

/** Advertising ids that begin with "ad-" have clicked an advertisement. */
function attributeInstall(request: ServiceRequest) {
  const { uuid, bundleid, adid = "" } = request.query;
  const success = hasValidCtoken(request) && Boolean(uuid) && bundleid === twaPackage;
  return json({ success, result: success && adid.startsWith("ad-") });
}
