import {
  asArray,
  asRecord,
  asString,
  isObject,
  type UnknownRecord,
  valueAt,
} from "../../shared/values/objects";
import type { PageDocument } from "../page-document";
import type { ChannelDynamicOptions } from "../slots/channel-dynamic";
import type { ResponseItem } from "../slots/requests/request-slot";

const slotTimeoutMs = 2000;

/** The slot client's module. Most pages never need it, so callers load it on demand. */
export interface SlotClient {
  ChannelDynamic: new (options: ChannelDynamicOptions) => unknown;
}

/** A slot that the service could not fill: its tag still stands at `moduleData[key]`. */
export interface FailedSlot {
  moduleId: string;
  key: string;
  moduleData: UnknownRecord;
  tag: UnknownRecord;
}

/** The "<moduleId>.<key>" entries of `failApp`, split. Its other entries, such as "ssr", name no data. */
export function failedPaths({ failApp }: PageDocument) {
  return asArray(failApp)
    .map((entry) => String(entry).split("."))
    .filter((path): path is [moduleId: string, key: string] => path.length === 2);
}

/** The failed slots that the page can refill. Paths come from outside, so they follow own keys only. */
export function failedSlots(document: PageDocument) {
  const slots: FailedSlot[] = [];
  for (const [moduleId, key] of failedPaths(document)) {
    const moduleData = valueAt(document.data, moduleId);
    const value = valueAt(moduleData, key);
    if (!isObject(moduleData) || typeof value !== "object") continue;
    const tag = firstTag(value);
    if (!isServerOnly(tag)) slots.push({ moduleId, key, moduleData, tag });
  }
  return slots;
}

/**
 * Requests the slot that a tag names, with its content in `data`. Never rejects: undefined on failure.
 * `beforeStart` may change the client's options or delay the request.
 */
export async function requestSlot(
  loadClient: () => Promise<SlotClient>,
  tag: UnknownRecord,
  options: Partial<ChannelDynamicOptions>,
  beforeStart?: (config: ChannelDynamicOptions) => Promise<void>,
): Promise<ResponseItem | undefined> {
  const params = asRecord(tag.__data_param);
  const { appId, resId } = params;
  const dataSource = asString(tag.__data_source) || undefined;
  const backupParams: UnknownRecord = {};
  for (const name of String(params.backupParams ?? "").split(",")) {
    if (name in params) backupParams[name] = params[name];
  }
  try {
    if (!appId && !resId) throw new Error("必须传入appId 或 resId");
    const { ChannelDynamic } = await loadClient();
    const responses = await new Promise<Record<string, ResponseItem>>((resolve, reject) => {
      const config: ChannelDynamicOptions = {
        ...options,
        params,
        backupParams,
        gatxApiName: (dataSource !== "srtv" && asString(tag.__data_url)) || undefined,
        dataSource,
        timeout: slotTimeoutMs,
        // These three are for the older clients.
        duplication: false,
        forceBackupHasParam: true,
        gatx: true,
        callback: resolve,
        errCallback: reject,
      };
      Promise.resolve(beforeStart?.(config))
        .then(() => new ChannelDynamic(config))
        .catch(reject);
    });
    // Of a slot with two ids, the newer client gives the response under `resId`, the older ones under `appId`.
    const response = asRecord(responses[String(resId)] ?? responses[String(appId)]);
    return { ...response, data: response.data ?? response.result ?? [] };
  } catch (error) {
    console.error("dynamicReq error:", error);
    return undefined;
  }
}

/** The tag of a value that is one or holds one as its first element. */
export const firstTag = (value: unknown) => asRecord(Array.isArray(value) ? value[0] : value);

/** Only the server can reach the source "rpvq". */
export const isServerOnly = (tag: UnknownRecord) => tag.__data_source === "rpvq";
