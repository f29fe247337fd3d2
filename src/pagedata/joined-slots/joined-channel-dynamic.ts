/*
 * Turns the options for one slot into a `DynamicRequest` with a single tag. The plugins run first
 * and the checks after them, so a plugin may still supply or change what is checked. The run's
 * result then goes to `callback`, and its failure to `errCallback`.
 */
import { isPlainObject } from "../../shared/values/objects";
import { contextOf } from "../slots/page-helpers";
import { defaultApi, slotPlatformUrl } from "../slots/slot-services";
import { type Client, preprocessArguments } from "./client";
import { DynamicRequest } from "./dynamic-request";
import type { ChannelOptions } from "./types";

/** Only a length: the fallback file's URL follows from the slot. */
const derivedFallback = { length: 50 };

/** Requests one slot as soon as it is constructed. Wrong options are thrown. */
export class BaseChannelDynamic {
  constructor(client: Client, options: ChannelOptions) {
    if (!isPlainObject(options)) throw new Error("传入的参数必须为对象");
    // A shallow copy: replacing a member leaves the caller's options alone, but nested objects are
    // still shared.
    const config: ChannelOptions = { ...options };
    const args = { data: {}, callback: config.callback, config };
    // Still false while plugins finish without waiting, so a wrong option is then thrown even if
    // there is an `errCallback`.
    let hasReturned = false;
    preprocessArguments(client, args, () => {
      try {
        requestSlot(client, args.config);
      } catch (error) {
        // After a plugin that waited, nobody is there to catch it.
        if (!hasReturned || !config.errCallback) throw error;
        config.errCallback(error);
      }
    });
    hasReturned = true;
  }
}

function requestSlot(client: Client, config: ChannelOptions) {
  const { params, callback, errCallback } = config;
  const appId = params?.appId;
  // Turns away 0 and "" too, while "0" passes.
  if (!appId) throw new Error("必须传入appId");
  if (typeof appId !== "string" && typeof appId !== "number")
    throw new Error("传入的appId必须为字符串或数字");
  if (typeof callback !== "function") throw new Error("必须传入回调函数");

  const request = new DynamicRequest(client, {
    ...config,
    gatxApiName: config.gatxApiName || defaultApi,
    forceBackupHasParam: config.forceBackupHasParam ?? !config.closeBackup,
    ctx: contextOf(config),
    isWhole: true,
  });
  // Takes `request.params`, not `config.params`, because the constructor may have added `isbackup`
  // and `backupParams` to its copy.
  request.push({
    __data_param: request.params,
    __data_type: config.dataType,
    __data_url: config.url || slotPlatformUrl,
    __data_source: config.dataSource,
    __data_default: derivedFallback,
  });
  // The catch comes after `callback`, so an error thrown in there reaches `errCallback` as well.
  request
    .run()
    .then(callback)
    .catch((error) => (client.build.passesErrors ? errCallback?.(error) : errCallback?.()));
}
