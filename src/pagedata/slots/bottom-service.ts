/*
 * Fetches a slot's stored copy by JSONP. The slot ids and backup parameters determine both the
 * file's URL and the name of the function that the file calls, while the request source picks the
 * host. Each outcome is emitted as "bottom-cdn" before the promise settles, so listeners learn of
 * failures that the caller also gets as a rejection.
 */
import { pathValue } from "../../shared/fallback-key";
import {
  lampSlotFallbackHost,
  overseasSlotFallbackHost,
  pageDataFallbackHost,
  slotFallbackHost,
} from "../../shared/settings/page-data";
import { singleFlight } from "../../shared/single-flight";
import { Events } from "./events";
import type { CallOptions, IOService } from "./io-service";
import type { RequestItem, RequestSource } from "./slot-request";

/** Which stored copy is wanted. */
export interface BottomParams {
  requestItem: RequestItem;
  reqSource: RequestSource;
}

// A stored copy calls a function whose name is fixed, so two requests for it at once would rob each other.
const share = singleFlight();

/** Fetches the stored copies ("bottom" data) of slots from the content network. */
export class BottomService extends Events {
  constructor(private services: { ioService: IOService }) {
    super();
  }

  async getBottomData(params: BottomParams, { timeout }: CallOptions): Promise<any> {
    try {
      // Built inside the `try`, so a missing `resId` is also emitted as a failed "bottom-cdn"
      // before it rejects.
      const url = this.getBottomDataUrl(params);
      const callback = this.getBottomCallbackName(params);
      // The URL is the key: requests for the same file at the same time share one fetch.
      const data = await share(url, () =>
        this.services.ioService.doIO("http", { url, dataType: "jsonp", params: {}, timeout, callback }),
      );
      this.emit("bottom-cdn", { success: true, params });
      return data;
    } catch (error) {
      this.emit("bottom-cdn", { success: false, params, error });
      throw error;
    }
  }

  getBottomDataUrl(params: BottomParams) {
    const { resId, backupParams } = params.requestItem;
    if (!resId) throw new Error("获取打底 url 失败，请传入 resId");
    // Ids and parameter names are sorted, so their order in the request doesn't matter: "9,7" with
    // device "phone" gives "bottom/7/9/device=phone/data.jsonp".
    const ids = String(resId).split(",").sort().map(pathValue);
    const values = Object.keys(backupParams)
      .sort()
      .map((name) => `${name}=${pathValue(String(backupParams[name]))}`);
    return `//${this.getBottomDataDomainPrefix(params)}/bottom/${[...ids, ...values].join("/")}/data.jsonp`;
  }

  getBottomCallbackName({ requestItem: { resId, backupParams } }: BottomParams) {
    if (!resId) throw new Error("获取打底数据 callback 名失败，请传入 resId");
    const ids = String(resId).replace(/-/g, "_").split(",").sort();
    const values = Object.keys(backupParams)
      .sort()
      .map((name) => `_${name}_${backupParams[name]}`);
    // For the id "7" and device "phone" this is "callback_7_device_phone". It has to match the
    // name written in the stored file, or the data never arrives.
    return `callback_${ids}${values.join("")}`;
  }

  getBottomDataDomainPrefix({ reqSource }: BottomParams) {
    switch (reqSource) {
      case "utcp":
        return pageDataFallbackHost;
      case "srtv-lamp":
        return lampSlotFallbackHost;
      case "overseas":
        return overseasSlotFallbackHost;
      default:
        // Also taken when the request names no source.
        return slotFallbackHost;
    }
  }
}
