import { isTrue } from "../../../shared/values/flags";
import { isPlainObject, valueAt } from "../../../shared/values/objects";
import { defaultTimeoutMs } from "../client-defaults";
import type { ClientOptions } from "../client-options";
import type { Events } from "../events";
import { readTimeoutMs } from "../page-helpers";
import { fetchSlotFile } from "./fetch-slot-file";
import { callGateway, type GatewayOptions } from "./gateway-call";
import type { SlotRequest } from "./slot-request";

/** A slot's response, from the service or from a fallback file. */
export interface ResponseItem {
  resId?: unknown;
  appId?: unknown;
  success?: unknown;
  /** The service responded from its own fallback. */
  bottom?: unknown;
  data?: unknown;
  [key: string]: unknown;
}

/**
 * Asks the gateway for a slot, and takes its fallback file when the gateway has no good response. Never rejects: the
 * response of a failed slot says so. `listener` hears "response-item" for the final response, "bottom-cdn" for a
 * fallback file, and "error" for each failure on the way.
 */
export async function requestSlot(
  request: SlotRequest,
  { gatxConfig, directUseBackup, timeout }: ClientOptions,
  api: Pick<GatewayOptions, "api" | "version">,
  listener: Events,
): Promise<ResponseItem> {
  const { requestParams, requestSource } = request;
  const [requestItem] = request.requestItems;
  const { resId, params, enableBackup } = requestItem;
  const options: GatewayOptions = {
    timeout: readTimeoutMs(timeout) || defaultTimeoutMs,
    ...api,
    ...gatxConfig,
  };
  const fail = (error: unknown) => listener.emit("error", error);

  let responseItem: ResponseItem = { success: false, resId };
  if (!directUseBackup) {
    const allParams = { ...options.params, ...params, ...requestParams };
    const responses = await callGateway({ ...options, params: allParams, dataSource: requestSource }).catch(
      fail,
    );
    const found = valueAt(responses, resId);
    if (isPlainObject(found)) responseItem = found;
    else fail({ error: new Error(`Response 中缺失 Request 的对应响应，资源位 id: ${resId}`) });
  }

  if (!isTrue(responseItem.success) && (enableBackup || directUseBackup)) {
    try {
      responseItem = await fetchSlotFile({ requestItem, reqSource: requestSource }, options, listener);
    } catch (error) {
      fail(error);
      return responseItem;
    }
  }
  const { success, bottom } = responseItem;
  listener.emit("response-item", {
    request,
    requestItem,
    responseItem,
    success: isTrue(success),
    bottom: isTrue(bottom),
  });
  return responseItem;
}
