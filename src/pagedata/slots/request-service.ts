import type { BottomService } from "./bottom-service";
import { Events } from "./events";
import type { CallOptions, IOService } from "./io-service";
import { isObject } from "./page-helpers";
import type { Request, RequestItem } from "./slot-request";

/** A slot's answer, as the service or a stored copy gives it. */
export interface ResponseItem {
  resId?: string;
  appId?: string;
  success?: boolean | string;
  /** The service answered from its own backup. */
  bottom?: boolean | string;
  data?: any;
  [key: string]: any;
}

export interface Response {
  success: boolean;
  /** Slot id to answer. */
  data: Record<string, ResponseItem>;
}

export interface RequestConfig {
  bottomService: BottomService;
  ioService: IOService;
  /** Gateway options of every slot call. */
  ioConfig: CallOptions;
  /** Leave the gateway alone and take the stored copies. */
  useBottomResponseAsResponse?: boolean;
}

const isTrue = (value: unknown) => String(value) === "true";

/**
 * Gets the answers of slots: each from the gateway, or from its stored copy when the gateway has none. Tells
 * of every slot with "response-item" and of everything that fails with "error"; a failed slot is never a
 * failure of the whole.
 */
export class RequestService extends Events {
  constructor(private config: RequestConfig) {
    super();
    config.bottomService.forwardTo(this);
  }

  async getResponse(request: Request): Promise<Response> {
    const response = this.config.useBottomResponseAsResponse
      ? this.createMockResponse(request)
      : await this.getServerResponse(request);
    return this.processResponse(response, request);
  }

  async getServerResponse(request: Request): Promise<Response> {
    const response: Response = { success: true, data: {} };
    const calls = request.requestItems.map((item) => this.getServerResponseItem(item, request));
    // All are under way; one that fails early is heard when its turn comes.
    for (const call of calls) call.catch(() => {});
    for (const call of calls) {
      try {
        const answer = await call;
        const id = answer?.resId ?? answer?.appId;
        if (id) response.data[id] = answer;
      } catch (error) {
        this.emit("error", error);
      }
    }
    return response;
  }

  async getServerResponseItem(item: RequestItem, request: Request): Promise<any> {
    const { ioConfig, ioService } = this.config;
    const params = { ...ioConfig.params, ...item.params, ...request.requestParams };
    const answers = await ioService.doIO("gatx", {
      ...ioConfig,
      params,
      dataSource: request.requestSource,
    });
    return answers?.[item.resId];
  }

  async processResponse(response: Response, request: Request): Promise<Response> {
    const { data } = response;
    const processed = request.requestItems.map((item) => {
      if (!data[item.resId]) {
        const error = new Error(`Response 中缺失 Request 的对应响应，资源位 id: ${item.resId}`);
        this.emit("error", { error });
        data[item.resId] = this.createMockResponseItem(item);
      }
      return this.processItemResponse(data[item.resId]!, item, request);
    });
    for (const [at, item] of request.requestItems.entries()) data[item.resId] = await processed[at]!;
    return response;
  }

  async processItemResponse(answer: ResponseItem, item: RequestItem, request: Request) {
    let responseItem = answer;
    if (this.checkShouldGetBottomData(answer, item)) {
      try {
        responseItem = await this.getItemBottomData(item, request);
      } catch (error) {
        this.emit("error", error);
        return answer;
      }
    }
    this.emit("response-item", {
      request,
      requestItem: item,
      responseItem,
      success: this.checkItemResponseStatus(responseItem),
      bottom: this.checkItemResponseBottom(responseItem),
    });
    return responseItem;
  }

  checkItemResponseStatus(answer: ResponseItem) {
    return isTrue(answer.success);
  }

  checkItemResponseBottom(answer: ResponseItem) {
    return isTrue(answer.bottom);
  }

  checkShouldGetBottomData(answer: ResponseItem, item: RequestItem) {
    const isAllowed = item.enableBackup || this.config.useBottomResponseAsResponse;
    return isAllowed && !this.checkItemResponseStatus(answer);
  }

  async getItemBottomData(item: RequestItem, request: Request): Promise<ResponseItem> {
    const { bottomService, ioConfig } = this.config;
    const params = { requestItem: item, reqSource: request.requestSource };
    const answer = await bottomService.getBottomData(params, { timeout: ioConfig.timeout });
    if (!isObject(answer)) throw new Error(`no slot answer in the stored copy of ${item.resId}`);
    return answer;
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
