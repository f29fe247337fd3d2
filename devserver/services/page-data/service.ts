import { pageDataFallbackHost, slotFallbackHost } from "../../../src/shared/settings/page-data.ts";
import type { Service, ServiceRequest } from "../../server/api.ts";
import { type ApiRequest, GatewayError, requiredString } from "../gateway/api.ts";
import { screenDocument } from "./documents.ts";
import { pageDataApi } from "./page-data-api.ts";
import { isCampaignPage } from "./page-url.ts";
import { scriptFile } from "./script-file.ts";
import { slotApi, slotResponse } from "./slots.ts";

/** The campaign page's data, screen by screen; the content of its slots; and the CDN's fallback files of both. */
export const service: Service = {
  routes: [
    { host: pageDataFallbackHost, path: "/bottom/*", handle: screenFallbackFile },
    { host: slotFallbackHost, path: "/bottom/:id/:device/data.jsonp", handle: slotFallbackFile },
  ],
  gatewayApis: [
    { name: pageDataApi, handle: nextScreen },
    { name: slotApi, handle: fillSlots },
  ],
};

/** `excludes` holds the ids of the modules that the page has, joined by ";". */
async function nextScreen({ data: { url, device, excludes, pvuuid } }: ApiRequest) {
  if (!isCampaignPage(String(url))) throw new GatewayError("FAIL_BIZ_PAGE_NOT_FOUND::页面不存在");
  const document = await screenDocument({
    device: String(device),
    excludes: excludes ? String(excludes).split(";") : [],
    pvuuid: typeof pvuuid === "string" ? pvuuid : undefined,
  });
  if (!document) throw new GatewayError("FAIL_BIZ_NO_MORE_MODULES::没有更多模块");
  return { resultValue: document };
}

/** `resId` holds slot ids joined by ",". Unknown ones are left out. */
function fillSlots(request: ApiRequest) {
  const slots = requiredString(request, "resId")
    .split(",")
    .flatMap((id) => slotResponse(id) ?? []);
  return { resultValue: Object.fromEntries(slots.map((slot) => [slot.resId, slot])) };
}

/** The path holds the page's URL in base64, which may contain "/", then the device and the modules it has. */
async function screenFallbackFile({ params }: ServiceRequest) {
  const pattern = /^(.+)\/device=([^/]+)(?:\/excludes=([^/]+))?\/data\.jsonp$/;
  const [, key = "", device = "", excludes] = pattern.exec(params["*"] ?? "") ?? [];
  if (!isCampaignPage(Buffer.from(key, "base64").toString("latin1"))) return undefined;
  const document = await screenDocument({ device, excludes: excludes?.split(";") ?? [] });
  const callback = `callback_${key}_device_${device}${excludes ? `_excludes_${excludes}` : ""}`;
  // A file serves all visitors, so it belongs to no page view.
  return document && scriptFile(callback, { ...document, pvuuid: undefined });
}

function slotFallbackFile({ params }: ServiceRequest) {
  const [, device] = /^device=(\w+)$/.exec(params.device ?? "") ?? [];
  const slot = slotResponse(params.id ?? "");
  if (!device || !slot) return undefined;
  return scriptFile(`callback_${slot.resId}_device_${device}`, { ...slot, bottom: true });
}
