/*
 * Collects one response per requested slot in a map that is first filled from the gateway, or with
 * failed placeholders when the gateway is skipped. A second pass then goes over every requested
 * slot, adds a placeholder where the map has no entry, and tries the fallback file for a failed
 * response if that is allowed. Both passes handle the slots in parallel and write to the same map,
 * which is what the caller finally gets. Failures on the way are emitted as events.
 */
import { isTrue } from "../../../shared/values/flags";
import { isPlainObject, valueAt } from "../../../shared/values/objects";
import { Events } from "../events";
import type { BottomService } from "./bottom-service";
import type { IOOptions, IOService } from "./io-service";
import type { Request, RequestItem } from "./slot-request";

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

interface Response {
  success: boolean;
  /** Slot id to response. */
  data: Record<string, ResponseItem>;
}

/** The detail of "response-item": a slot has its final response. */
interface ResponseItemEvent {
  request: Request;
  requestItem: RequestItem;
  responseItem: ResponseItem;
  success: boolean;
  bottom: boolean;
}

interface RequestConfig {
  bottomService: BottomService;
  ioService: IOService;
  /** Gateway options of every slot request. */
  ioConfig: IOOptions;
  /** Skip the gateway and take the fallback files. */
  useBottomResponseAsResponse?: boolean;
}

/**
 * Gets the responses of slots: each from the gateway, or from its fallback file when the gateway has none. Emits
 * "response-item" for every slot and "error" for every failure; a failed slot never fails the whole request.
 */
export class RequestService extends Events {
  constructor(private config: RequestConfig) {
    super();
    // Events of the fallback service pass through this object, so a listener needs to be attached
    // only here.
    config.bottomService.forwardTo(this);
  }

  async getResponse(request: Request): Promise<Response> {
    // The placeholders all have `success: false`, which makes the second pass fetch a fallback
    // file for each slot.
    const response = this.config.useBottomResponseAsResponse
      ? this.createMockResponse(request)
      : await this.getServerResponse(request);
    return this.processResponse(response, request);
  }

  async getServerResponse(request: Request): Promise<Response> {
    const response: Response = { success: true, data: {} };
    const getItem = async (item: RequestItem) => {
      try {
        const responseItem = await this.getServerResponseItem(item, request);
        // The entry is stored under the id that the response itself names. If slot "7" gets a
        // response with `resId` 8, it lies under "8", and the second pass treats "7" as missing. A
        // response without an id is dropped.
        const id = responseItem?.resId ?? responseItem?.appId;
        if (responseItem && id) response.data[String(id)] = responseItem;
      } catch (error) {
        this.emit("error", error);
      }
    };
    // `getItem` catches its own errors, so one failed slot can't reject the others. Each slot is a
    // gateway call of its own.
    await Promise.all(request.requestItems.map(getItem));
    return response;
  }

  async getServerResponseItem(item: RequestItem, request: Request): Promise<ResponseItem | undefined> {
    const { ioConfig, ioService } = this.config;
    // Later spreads win: the request's parameters override the slot's, and those override the
    // configured ones.
    const params = { ...ioConfig.params, ...item.params, ...request.requestParams };
    const responseItems = await ioService.doIO("gatx", {
      ...ioConfig,
      params,
      dataSource: request.requestSource,
    });
    const responseItem = valueAt(responseItems, item.resId);
    return isPlainObject(responseItem) ? responseItem : undefined;
  }

  async processResponse(response: Response, request: Request): Promise<Response> {
    const { data } = response;
    const processItem = async (item: RequestItem) => {
      if (!data[item.resId]) {
        const error = new Error(`Response 中缺失 Request 的对应响应，资源位 id: ${item.resId}`);
        // The detail wraps the error in an object here, while the `catch` blocks emit the caught
        // value itself.
        this.emit("error", { error });
      }
      // The placeholder counts as failed, so a missing slot takes the same way to the fallback
      // file as an unsuccessful one.
      const received = data[item.resId] ?? this.createMockResponseItem(item);
      // This replaces the entry in the map that was passed in; `response` is changed, not copied.
      data[item.resId] = await this.processItemResponse(received, item, request);
    };
    await Promise.all(request.requestItems.map(processItem));
    return response;
  }

  async processItemResponse(received: ResponseItem, item: RequestItem, request: Request) {
    let responseItem = received;
    if (this.checkShouldGetBottomData(received, item)) {
      try {
        responseItem = await this.getItemBottomData(item, request);
      } catch (error) {
        this.emit("error", error);
        // When the fallback file fails as well, the slot keeps its first response and the method
        // ends before "response-item" is emitted.
        return received;
      }
    }
    this.emit("response-item", {
      request,
      requestItem: item,
      responseItem,
      success: this.checkItemResponseStatus(responseItem),
      bottom: this.checkItemResponseBottom(responseItem),
    } satisfies ResponseItemEvent);
    return responseItem;
  }

  checkItemResponseStatus(responseItem: ResponseItem) {
    return isTrue(responseItem.success);
  }

  checkItemResponseBottom(responseItem: ResponseItem) {
    return isTrue(responseItem.bottom);
  }

  checkShouldGetBottomData(responseItem: ResponseItem, item: RequestItem) {
    // Skipping the gateway overrides a slot's `enableBackup: false`, since the file is then the
    // only source.
    const isAllowed = item.enableBackup || this.config.useBottomResponseAsResponse;
    return isAllowed && !this.checkItemResponseStatus(responseItem);
  }

  async getItemBottomData(item: RequestItem, request: Request): Promise<ResponseItem> {
    const { bottomService, ioConfig } = this.config;
    const params = { requestItem: item, reqSource: request.requestSource };
    // Only the time limit is passed on; the other gateway options stay out of the file request.
    const responseItem = await bottomService.getBottomData(params, { timeout: ioConfig.timeout });
    if (!isPlainObject(responseItem))
      throw new Error(`no slot response in the fallback file of ${item.resId}`);
    return responseItem;
  }

  createMockResponse(request: Request): Response {
    const data: Response["data"] = {};
    for (const item of request.requestItems) data[item.resId] = this.createMockResponseItem(item);
    return { success: false, data };
  }

  createMockResponseItem({ resId }: RequestItem): ResponseItem {
    return { success: false, resId };
  }
}
