import { isPlainObject, type UnknownRecord } from "../../shared/values/objects";
import type { ClientOptions } from "./client-options";
import { Events } from "./events";
import { contextOf, isFunction, log, withPageDefaults } from "./page-helpers";
import { preprocessArguments } from "./plugins/argument-plugins";
import { type ResponseItem, requestSlot } from "./requests/request-slot";
import { createSlotRequest } from "./requests/slot-request";
import { defaultApi } from "./slot-services";

export interface ChannelDynamicOptions extends ClientOptions {
  /** The slot's parameters; `appId` or `resId` names it. */
  params: UnknownRecord;
  /** Receives the map from slot id to response, failed responses included. */
  callback: (responses: Record<string, ResponseItem>) => void;
}

/** Requests one slot as soon as it is constructed. */
export class ChannelDynamic extends Events {
  constructor(options: ChannelDynamicOptions) {
    super();
    // Pages may pass anything; `checkParams` says what is wrong with it.
    const config = isPlainObject(options) ? withPageDefaults(options) : options;
    preprocessArguments({ data: {}, config }, () => {
      this.request(config).catch(config?.errCallback ?? log);
    });
  }

  private async request(config: ChannelDynamicOptions) {
    const params = checkParams(config);
    const { backupParams, dataSource: requestSource } = config;
    if (backupParams) {
      params.backupParams = Array.isArray(backupParams) ? backupParams : Object.keys(backupParams);
    }
    const request = createSlotRequest(contextOf(config), params, config, { requestSource });
    const api = { api: config.gatxApiName || defaultApi, version: config.gatxApiVersion };
    const response = await requestSlot(request, config, api, this);
    config.callback({ [request.requestItems[0].resId]: response });
  }
}

/** A copy of the parameters, with the slot's id as a string under both of its names. */
function checkParams(config: ChannelDynamicOptions): UnknownRecord {
  if (!isPlainObject(config)) throw new Error("传入的参数必须为对象");
  const { appId, resId } = config.params ?? {};
  const id = resId || appId;
  if (!id) throw new Error("必须传入appId 或 resId");
  if (typeof id !== "string" && typeof id !== "number") throw new Error("传入的appId必须为字符串或数字");
  if (!isFunction(config.callback)) throw new Error("必须传入回调函数");
  return { ...config.params, appId: String(id), resId: String(id) };
}
