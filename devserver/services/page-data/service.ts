import {
  lampSlotFallbackHost,
  overseasSlotFallbackHost,
  pageDataFallbackHost,
  slotFallbackHost,
  slotPlatformHost,
} from "../../../src/shared/settings/page-data.ts";
import { asString } from "../../../src/shared/values/objects.ts";
import { jsonp, type Marketplace, type Service, type ServiceRequest, text } from "../../server/api.ts";
import { type ApiRequest, GatewayError, requiredString } from "../gateway/api.ts";
import { fallbackScript, parseFallbackPath } from "./fallback-files.ts";
import { pageDataApi } from "./page-data-api.ts";
import { screensOf } from "./screens.ts";
import { findSlot, slotApis, slotResponses } from "./slots.ts";

/** The pages' data, screen by screen; the content of their slots; and the CDN's fallback files of both. */
export const service: Service = {
  routes: [
    {
      host: pageDataFallbackHost,
      path: "/bottom/*",
      handle: async (request, marketplace) =>
        (await screenFallbackFile(request, marketplace)) ?? slotFallbackFile(request, marketplace),
    },
    {
      host: [slotFallbackHost, lampSlotFallbackHost, overseasSlotFallbackHost],
      path: "/bottom/*",
      handle: slotFallbackFile,
    },
    { host: slotPlatformHost, path: "/recommend2.htm", handle: fillSlotsByJsonp },
  ],
  gatewayApis: [
    { name: pageDataApi, handle: nextScreen },
    ...slotApis.map((name) => ({ name, handle: fillSlots })),
  ],
};

/** `excludes` holds the ids of the modules that the page has, joined by ";". */
async function nextScreen({ data }: ApiRequest, marketplace: Marketplace) {
  const { url, device, excludes, pvuuid, cookie } = data;
  const makeScreen = screensOf(marketplace, String(url));
  if (!makeScreen) throw new GatewayError("FAIL_BIZ_PAGE_NOT_FOUND::页面不存在");
  const document = await makeScreen({
    device: String(device),
    excludes: excludes ? String(excludes).split(";") : [],
    pvuuid: asString(pvuuid) || undefined,
    cookie: asString(cookie),
  });
  if (!document) throw new GatewayError("FAIL_BIZ_NO_MORE_MODULES::没有更多模块");
  return { resultValue: document };
}

/** Newer clients name the slots in `resId`, older ones in `appId`. */
function fillSlots(request: ApiRequest, marketplace: Marketplace) {
  return {
    resultValue: slotResponses(marketplace, requiredString(request, request.data.resId ? "resId" : "appId")),
  };
}

function fillSlotsByJsonp(request: ServiceRequest, marketplace: Marketplace) {
  const { appId } = request.query;
  return appId
    ? jsonp(request.query.callback, slotResponses(marketplace, appId))
    : text("appId is missing", { status: 400 });
}

/** The file's name is the page's URL in base64. A later screen is identified by the modules before it, or by its number. */
async function screenFallbackFile(request: ServiceRequest, marketplace: Marketplace) {
  const file = parseFallbackPath(request, /^(device|excludes|sequence|regionID)=/);
  const { device, excludes, sequence = 1 } = file?.params ?? {};
  if (!file || !device) return undefined;
  const makeScreen = screensOf(marketplace, Buffer.from(file.name, "base64").toString("latin1"));
  const document = await makeScreen?.({
    device,
    excludes: excludes?.split(";") ?? [],
    sequence: Number(sequence),
  });
  // A file serves all visitors, so it belongs to no page view.
  return document && fallbackScript(file.name, file.params, { ...document, pvuuid: undefined });
}

function slotFallbackFile(request: ServiceRequest, marketplace: Marketplace) {
  const file = parseFallbackPath(request, /=/);
  const slot = file && findSlot(marketplace, file.name);
  const isSorted = file && String(Object.keys(file.params)) === String(Object.keys(file.params).sort());
  if (!slot || !isSorted) return undefined;
  return fallbackScript(file.name.replaceAll("-", "_"), file.params, { ...slot, bottom: true });
}
