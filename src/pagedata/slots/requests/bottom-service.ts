/*
 * Fetches a slot's fallback file as a script that calls a named function, and reports the outcome
 * as "bottom-cdn". The source, slot id and fallback parameters determine both the address and the
 * function's name. Calls for the same address go through one shared `fetchOnce`, while each caller
 * still emits its own event.
 */
import { singleFlight } from "../../../shared/async/single-flight";
import { overseasSlotFallbackHost } from "../../../shared/settings/page-data";
import { fallbackHostOf, slotFallbackFile } from "../../fallback/slot-fallback";
import { Events } from "../events";
import type { IOOptions, IOService } from "./io-service";
import type { RequestItem, RequestSource } from "./slot-request";

/** Which fallback file is wanted. */
interface BottomParams {
  requestItem: RequestItem;
  reqSource: RequestSource;
}

/** The detail of "bottom-cdn": a fallback file was fetched, or could not be. */
interface BottomCDNEvent {
  success: boolean;
  params: BottomParams;
  error?: unknown;
}

const defaultTimeoutMs = 5000;

// Modules that have the same slot share the request for its file.
const fetchOnce = /* @__PURE__ */ singleFlight();

/** Fetches the fallback files of slots from the CDN. */
export class BottomService extends Events {
  constructor(private services: { ioService: IOService }) {
    super();
  }

  /**
   * The default applies only when `timeout` is undefined; a 0 is passed on as it is.
   */
  async getBottomData(params: BottomParams, { timeout = defaultTimeoutMs }: IOOptions): Promise<unknown> {
    // The address is built inside the `try`, so a missing `resId` is also reported as a failed
    // fetch.
    try {
      const url = this.getBottomDataUrl(params);
      const callback = this.getBottomCallbackName(params);
      const data = await fetchOnce(
        url,
        (sharedTimeoutMs) =>
          this.services.ioService.doIO("http", {
            url,
            dataType: "jsonp",
            params: {},
            timeout: sharedTimeoutMs,
            callback,
          }),
        timeout,
      );
      this.emit("bottom-cdn", { success: true, params } satisfies BottomCDNEvent);
      return data;
    } catch (error) {
      this.emit("bottom-cdn", { success: false, params, error } satisfies BottomCDNEvent);
      // The event only informs; the caller still has to handle the rejection.
      throw error;
    }
  }

  getBottomDataUrl(params: BottomParams) {
    if (!params.requestItem.resId) throw new Error("获取打底 url 失败，请传入 resId");
    return this.getFile(params).url;
  }

  getBottomCallbackName(params: BottomParams) {
    if (!params.requestItem.resId) throw new Error("获取打底数据 callback 名失败，请传入 resId");
    return this.getFile(params).callbackName;
  }

  /**
   * Overseas slots have a fallback host of their own; for other sources the host depends on
   * `reqSource`.
   */
  getBottomDataDomainPrefix({ reqSource }: BottomParams) {
    return reqSource === "overseas" ? overseasSlotFallbackHost : fallbackHostOf(reqSource);
  }

  /**
   * Address and callback name both come from here, so they must be derived from the same `params`:
   * a script that calls another name would never deliver its data.
   */
  private getFile(params: BottomParams) {
    const { resId, backupParams } = params.requestItem;
    return slotFallbackFile(this.getBottomDataDomainPrefix(params), resId, backupParams);
  }
}
