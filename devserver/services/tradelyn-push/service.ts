/*
 * Registers browsers for the site's notifications, and plays the vendor that issues their push
 * tokens. A browser first gets a token from `issueToken`, which notes it in `VendorTokens`. Only a
 * token found there can be registered, and it is then stored under the browser's ctoken, where the
 * two setting calls read and delete it. Both collections live in the marketplace's state, which is
 * how the handlers share them.
 */
import {
  b2bMobileHost,
  b2bStaticHost,
  drainageLocationAppKey,
  pushProject,
  pushPublicKey,
  pushSdkFolder,
  pushVendorDomain,
} from "../../../src/shared/settings/b2b.ts";
import {
  corsHeaders,
  file,
  json,
  jsonOf,
  type Marketplace,
  type Route,
  type Service,
  type ServiceRequest,
} from "../../server/api.ts";
import { ctokenOf, hasValidCtoken, newToken } from "../tradelyn/visitor.ts";

/** The push token of each browser that the site may notify, by its request token. */
export class PushRegistrations extends Map<string, string> {}

/** The tokens that the vendor has handed out. */
class VendorTokens extends Set<unknown> {}

const topics = ["wap_pxo_offline_msg", "wap_new_inquiry"];

const dialogTexts = {
  en: {
    title: "Never miss a reply",
    content: "We will tell you as soon as a supplier answers your inquiry.",
    sureBtnText: "Allow",
    cancelBtnText: "Not now",
  },
  ar: {
    title: "لا تفوّت أي رد",
    content: "سنخبرك فور أن يرد أحد المورّدين على استفسارك.",
    sureBtnText: "السماح",
    cancelBtnText: "ليس الآن",
  },
};

/** The site's push API, and a fake of the push vendor. */
export const service: Service = {
  routes: [
    pushApi("getMPushSetting", (request, marketplace) => {
      // Single topics aren't stored: a registered browser gets both with value 1, any other
      // browser an empty list.
      const isRegistered = marketplace.state(PushRegistrations).has(ctokenOf(request));
      return { entity: isRegistered ? topics.map((key) => ({ key, value: 1 })) : [] };
    }),
    pushApi("register", (request, marketplace) => {
      const { endPoint = "" } = request.query;
      if (!marketplace.state(VendorTokens).has(endPoint)) return undefined;
      marketplace.state(PushRegistrations).set(ctokenOf(request), endPoint);
      return {};
    }),
    pushApi("updateMPushSetting", (request, marketplace) => {
      // Switching off works for both topics at once, so the setting must read exactly
      // `wap_pxo_offline_msg:0,wap_new_inquiry:0`, in the order of `topics`.
      if (request.query.pushSetting !== topics.map((topic) => `${topic}:0`).join(",")) return undefined;
      marketplace.state(PushRegistrations).delete(ctokenOf(request));
      return {};
    }),
    { host: b2bMobileHost, path: "/openservice/drainageLocationService", handle: locationTexts },

    ...["firebase-app.js", "firebase-messaging.js"].map((name) => ({
      host: b2bStaticHost,
      path: new URL(`https:${pushSdkFolder}${name}`).pathname,
      handle: () => file(`./${name}`, import.meta.url),
    })),
    { host: `fcmregistrations.${pushVendorDomain}`, path: "/v1/registrations", handle: issueToken },
  ],
};

/** `respond` returns nothing to refuse. */
function pushApi(
  name: string,
  respond: (request: ServiceRequest, marketplace: Marketplace) => object | undefined,
): Route {
  return {
    host: b2bMobileHost,
    path: `/api/push/${name}.do`,
    handle(request, marketplace) {
      // This comes before `respond`, whose handlers use the ctoken as their key.
      if (!hasValidCtoken(request)) return json({ responseCode: 403 });
      // A sender other than `fcm` gives false and a refusal gives undefined; both become 400. An
      // empty object is truthy, so `{}` from a handler means success.
      const result = request.query.from === "fcm" && respond(request, marketplace);
      return json(result ? { responseCode: 200, ...result } : { responseCode: 400 });
    },
  };
}

function locationTexts(request: ServiceRequest) {
  const { appKey, appName, language } = request.query;
  const isKnown = appKey === drainageLocationAppKey && appName === "wap2";
  const resultMap = { push_notification: { chat: dialogTexts[language === "ar" ? "ar" : "en"] } };
  return json(isKnown ? { code: 200, data: { resultMap } } : { code: 403 }, {
    headers: corsHeaders(request),
  });
}

function issueToken(request: ServiceRequest, marketplace: Marketplace) {
  const { apiKey, publicKey, token: known } = jsonOf(request);
  const headers = corsHeaders(request);
  if (apiKey !== pushProject.apiKey || publicKey !== pushPublicKey) return json({}, { status: 401, headers });
  const tokens = marketplace.state(VendorTokens);
  // A browser that sends back a token issued earlier keeps it, so its registration stays valid.
  // After `expireToken` the browser has none to send and gets a new one.
  const token = tokens.has(known) ? known : newToken("push");
  tokens.add(token);
  return json({ token }, { headers });
}
