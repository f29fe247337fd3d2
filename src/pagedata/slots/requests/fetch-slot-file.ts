/*
 * Works out the URL and callback name of a slot's fallback file, loads it, and tells the listener
 * how that went before the caller gets the response or the error. Callers that share a load by its
 * URL still emit their own "bottom-cdn" event and check the response themselves.
 */
import { singleFlight } from "../../../shared/async/single-flight";
import { overseasSlotFallbackHost } from "../../../shared/settings/page-data";
import { isPlainObject } from "../../../shared/values/objects";
import { fallbackHostOf, slotFallbackFile } from "../../fallback/slot-fallback";
import type { Events } from "../events";
import { type FileOptions, fetchFile } from "./file-transports";
import type { ResponseItem } from "./request-slot";
import type { SlotItem } from "./slot-request";

/** Whose file it is. Listeners of "bottom-cdn" see it. */
interface Wanted {
  requestItem: SlotItem;
  reqSource: string | undefined;
}

const defaultTimeoutMs = 5000;

// Modules that have the same slot share the request for its file.
const fetchOnce = /* @__PURE__ */ singleFlight();

/** The slot's response in its fallback file on the CDN. */
export async function fetchSlotFile(
  params: Wanted,
  { timeout = defaultTimeoutMs, jsonpScriptCORS }: Partial<FileOptions>,
  listener: Events,
): Promise<ResponseItem> {
  let response: unknown;
  try {
    // This stands inside the `try` so that a missing slot id is reported to the listener too.
    const { url, callbackName: callback } = fileOf(params);
    const load = (sharedTimeoutMs: number) =>
      fetchFile({ url, callback, timeout: sharedTimeoutMs, jsonpScriptCORS });
    response = await fetchOnce(url, load, timeout);
  } catch (error) {
    listener.emit("bottom-cdn", { success: false, params, error });
    throw error;
  }
  // Success means that the file has loaded. Its content is checked afterwards, so a response that
  // is no plain object rejects without a second event.
  listener.emit("bottom-cdn", { success: true, params });
  if (!isPlainObject(response))
    throw new Error(`no slot response in the fallback file of ${params.requestItem.resId}`);
  return response;
}

function fileOf({ requestItem: { resId, backupParams }, reqSource }: Wanted) {
  // `createSlotRequest` turns a missing id into "", which ends here.
  if (!resId) throw new Error("获取打底 url 失败，请传入 resId");
  const host = reqSource === "overseas" ? overseasSlotFallbackHost : fallbackHostOf(reqSource);
  return slotFallbackFile(host, resId, backupParams);
}
