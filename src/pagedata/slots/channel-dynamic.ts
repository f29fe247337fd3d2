import { checkPlugins, usePlugins } from "./argument-plugins";
import { defaultApi } from "./client-defaults";
import { Events } from "./events";
import { getWindow, isObject, log, mergeGlobalDynamicParamsToParams } from "./page-helpers";
import type { ResponseItem } from "./request-service";
import { sendRequest } from "./send-request";
import { Request, RequestItem } from "./slot-request";

export interface ChannelDynamicOptions {
  /** The slot's parameters; `appId` or `resId` names it. */
  params: Record<string, any>;
  /** Gets the map from slot id to answer, failed answers included. */
  callback: (answers: Record<string, ResponseItem>) => void;
  errCallback?: (error: unknown) => void;
  ctx?: object;
  plugins?: unknown;
  /** Leave a failed slot as it is. */
  closeBackup?: boolean;
  /** Take the slot's stored copy without asking the gateway. */
  directUseBackup?: boolean;
  /** The parameters that tell the slot's stored copies apart: names, or a map whose names count. */
  backupParams?: string[] | Record<string, unknown>;
  dataSource?: string;
  /** Milliseconds; up to 100 it means seconds. */
  timeout?: number | string;
  gatxApiName?: string;
  gatxApiVersion?: string;
  gatxConfig?: Record<string, any>;
  language?: string;
  regionId?: string;
  [option: string]: any;
}

/** Requests one slot as soon as it is made. */
export class ChannelDynamic extends Events {
  constructor(options: ChannelDynamicOptions) {
    super();
    const defaults = getWindow()?.g_config?.dynamicConfig;
    const config = isObject(options) ? { ...defaults, ...options } : options;
    usePlugins(checkPlugins(config?.plugins), "argumentPreprocess", { data: {}, config }, () => {
      this.request(config).catch(config?.errCallback ?? log);
    });
  }

  private async request(config: ChannelDynamicOptions) {
    const params = checkParams(config);
    const ctx = config.ctx ?? getWindow() ?? {};
    const { backupParams } = config;
    if (backupParams) {
      params.backupParams = Array.isArray(backupParams) ? backupParams : Object.keys(backupParams);
    }
    const item = new RequestItem({
      ctx,
      enableBackup: !config.closeBackup,
      params: mergeGlobalDynamicParamsToParams(ctx, params),
    });
    const api = { api: config.gatxApiName || defaultApi, version: config.gatxApiVersion };
    config.callback(await sendRequest(new Request(ctx, {}, [item], config.dataSource), config, api, this));
  }
}

/** A copy of the parameters, with the slot's id as text under both of its names. */
function checkParams(config: ChannelDynamicOptions) {
  if (!isObject(config)) throw new Error("传入的参数必须为对象");
  const { appId, resId } = config.params ?? {};
  const id = resId || appId;
  if (!id) throw new Error("必须传入appId 或 resId");
  if (typeof id !== "string" && typeof id !== "number") throw new Error("传入的appId必须为字符串或数字");
  if (typeof config.callback !== "function") throw new Error("必须传入回调函数");
  return { ...config.params, appId: String(id), resId: String(id) } as Record<string, any>;
}
