/*
 * Holds the ways in which the loader reaches its sources, and brings their answers into a form it
 * can use. Whole screens come through `gatx`, `prefetch` or `fetchJsonp`, and single slots through
 * `dynamic`. `failDataRequest` joins the two: it takes a screen's response and requests again the
 * slots that failed in it.
 */
import "../../service/bridge/safe-bridge";
import type { GatewayConfig, WrapperParams } from "../../service/api";
import componentFetch from "../../service/fetch/component-fetch";
import { config, request } from "../../service/wrappers/component-gateway";
import { singleFlight } from "../../shared/async/single-flight";
import { asRecord, type UnknownRecord, valueAt } from "../../shared/values/objects";
import { readAppPrefetch } from "../app-prefetch";
import type { Requests } from "../client/types";
import { failedSlots, firstTag, requestSlot } from "../fallback/slot-refill";
import { fedataConfig, withPageSettings } from "../page-config";
import { isGatewaySuccess } from "../page-data-service";
import type { PageDocument } from "../page-document";
import { isScreenFor } from "../read-document";
import { ChannelDynamic } from "../slots/index";
import type { CallOptions } from "./types";

/** The screen inside a response of the gateway's form. */
export function screenOf(response: unknown): PageDocument | undefined {
  const screen = valueAt(response, "data", "resultValue");
  return screen ? asRecord(screen) : undefined;
}

export function gatx(params: WrapperParams, settings: GatewayConfig = {}) {
  // The settings touch the gateway client only on pages that switch this on; elsewhere they are
  // ignored.
  if (fedataConfig().gatx) config(settings);
  return new Promise<UnknownRecord>((resolve, reject) => {
    // Callers get an Error whose message is the failure as JSON.
    const onFailure = (failure: unknown) => reject(new Error(JSON.stringify(failure)));
    request(withPageSettings(params), (response) => resolve(asRecord(response)), onFailure);
  });
}

export function prefetch(key: string, { logger }: CallOptions = {}) {
  const log = {
    info: (message: string) => logger?.log(message),
    error: (message: string) => logger?.error(message),
  };
  // Returning undefined refuses the stored response: it must be a gateway success and hold a phone
  // screen.
  return readAppPrefetch(key, log, (response) =>
    isGatewaySuccess(response) && isScreenFor("phone", screenOf(response)) ? asRecord(response) : undefined,
  );
}

const fallbackTimeoutMs = 5000;
const fetchOnce = /* @__PURE__ */ singleFlight();

export function fetchJsonp({
  url,
  jsonpCallbackFunctionName,
}: {
  url: string;
  jsonpCallbackFunctionName?: string;
}) {
  const load = async (timeout: number) =>
    (await componentFetch(url, { mode: "jsonp", timeout, jsonpCallbackFunctionName })).json();
  return fetchOnce(url, load, fallbackTimeoutMs);
}

export const dynamic: Requests["dynamicReq"] = (tag, options) =>
  requestSlot(async () => ({ ChannelDynamic }), firstTag(tag), options);

/** Fills the slots that the service could not fill from their fallback files; a module without content is hidden. */
export async function failDataRequest(response: UnknownRecord) {
  // A tag without parameters can't be requested, so its slot stays as it is.
  const slots = failedSlots(screenOf(response) ?? {}).filter(({ tag }) => tag.__data_param);
  const refills = slots.map(async ({ moduleData, key, tag }) => {
    // Goes straight to the backup, since the service has already failed for this slot.
    const slot = await dynamic(tag, { directUseBackup: true });
    if (!slot) return;
    moduleData[key] = slot.data;
    // A length that is missing or 0 counts as no content, so an empty array hides the whole
    // module.
    if (!asRecord(slot.data).length) moduleData._hiddenData = true;
  });
  // The refills run side by side and write into the response itself, so it may be returned only
  // once all have finished.
  await Promise.all(refills);
  return response;
}
