import { commaList, isTrue } from "../../shared/values/flags";
import {
  asString,
  hasOwn,
  isObject,
  isPlainObject,
  type UnknownRecord,
  valueAt,
} from "../../shared/values/objects";
import type { PageContext } from "../slots/client-options";
import type { DataTag } from "../slots/data-tag";
import { mergeGlobalDynamicParamsToParams, readTimeoutMs } from "../slots/page-helpers";
import { hasOwnApi } from "../slots/slot-services";
import type { Client } from "./client";
import { defaultTimeoutMs } from "./io";
import { payloadOf } from "./srtv-bottom";
import type { JoinedOptions } from "./types";

interface RunOptions extends JoinedOptions {
  ctx: PageContext;
  /** A slot's result is its whole response, and not only its `data`. */
  isWhole: boolean;
}

/** The one request for all tags with the same URL. */
interface JoinedRequest {
  params: UnknownRecord;
  dataType: "json" | "jsonp";
  /** Of all its tags; `params.appId` may have lost some. */
  slotIds: string[];
}

/**
 * What a tag's `__data_default` is: the fallback data itself (v1), the URL of a fallback file (v2), or only a
 * length, where the file's URL follows from the slot and its parameters (v3).
 */
function checkBottomConfigVersion(value: unknown) {
  if (!isPlainObject(value)) return "v1";
  if (/^(https?:)?\/\/.*data\.jsonp$/i.test(asString(value.url))) return "v2";
  return !value.url && value.length ? "v3" : "v1";
}

/** Collects tags, and then requests their slots: one request for each URL, and a fallback for each failed slot. */
export class DynamicRequest {
  /** Go into every request. */
  readonly params: UnknownRecord;
  private backupParams: UnknownRecord;
  private timeoutMs: number;
  private isV3Config = false;
  /** The last tag decides for all. */
  private reqSource: string | undefined = "srtv";
  private requests = new Map<string | undefined, JoinedRequest>();
  private defaults = new Map<string, unknown>();

  constructor(
    private client: Client,
    private options: RunOptions,
  ) {
    this.params = isPlainObject(options.params) ? { ...options.params } : {};
    this.backupParams = isPlainObject(options.backupParams) ? { ...options.backupParams } : {};
    this.timeoutMs = readTimeoutMs(options.timeout) || defaultTimeoutMs;
    if (options.forceBackupHasParam && !options.closeBackup) this.processBackupParams();
  }

  push(tag: Partial<DataTag>) {
    const { __data_url: url, __data_default: fallback } = tag;
    const params = { ...tag.__data_param };
    const slotIds = commaList(params.appId);
    this.reqSource = tag.__data_source;
    if (slotIds.length) {
      params.appId = String(params.appId);
      if (checkBottomConfigVersion(fallback) === "v3") this.isV3Config = true;
      else for (const id of slotIds) this.defaults.set(id, fallback);
    }
    const dataType = tag.__data_type === "json" ? "json" : "jsonp";
    const request = this.requests.get(url) ?? { params: {}, dataType, slotIds: [] };
    this.requests.set(url, request);
    joinParams(request.params, params);
    request.slotIds.push(...slotIds);
    if (!this.options.duplication) request.params._pvuuid = this.getPvuuid();
  }

  /** Resolves to the map from slot id to result. Rejects only where the options forbid fallbacks. */
  async run() {
    const results: UnknownRecord = {};
    await Promise.all([...this.requests].map(([url, request]) => this.runOne(url, request, results)));
    return results;
  }

  private async runOne(url: string | undefined, request: JoinedRequest, results: UnknownRecord) {
    const { directUseBackup, closeAllBackup, isWhole } = this.options;
    const params: UnknownRecord = {
      ...this.params,
      ...request.params,
      ...(this.isV3Config && { isbackup: true }),
    };
    const responses = directUseBackup ? undefined : await this.send(url, request.dataType, params);
    const requestedIds = commaList(params.appId);
    const settle = async (id: string) => {
      const response = valueAt(responses, id);
      const payload = payloadOf(response, isWhole);
      if (payload && (closeAllBackup || isTrue(valueAt(response, "success")))) results[id] = payload;
      else if (requestedIds.includes(id)) results[id] = await this.getFallback(id).catch(this.giveEmptyList);
    };
    await Promise.all([...new Set([...requestedIds, ...request.slotIds])].map(settle));
  }

  private async send(url: string | undefined, dataType: string, params: UnknownRecord) {
    const { reqSource, timeoutMs, client } = this;
    const { gatx, gatxApiName, ctx, closeBackup, closeAllBackup } = this.options;
    try {
      return await client.io(gatx || hasOwnApi(reqSource) ? "gatx" : "http", {
        url,
        dataType,
        params: mergeGlobalDynamicParamsToParams(ctx, params),
        api: gatxApiName,
        timeout: timeoutMs,
        reqSource,
      });
    } catch (error) {
      if (closeBackup || closeAllBackup) throw error;
      client.build.onError(error);
      return undefined;
    }
  }

  private async getFallback(appId: string) {
    const { reqSource, backupParams, timeoutMs: timeout } = this;
    const { bottom, io } = this.client;
    const { isWhole, forceBackupHasParam } = this.options;
    if (this.isV3Config || forceBackupHasParam) {
      const content = await bottom.getBottom({ appId, timeout, reqSource, backupParams });
      const payload = (await bottom.mergeData(appId, content, true, isWhole))[appId];
      return isObject(payload) ? Object.assign(payload, { isBackupData: true }) : [];
    }
    const fallback = this.defaults.get(appId);
    if (checkBottomConfigVersion(fallback) === "v1") return fallback;
    const url = asString(valueAt(fallback, "url"));
    const callback = `callback_${appId.replace(/-/g, "_")}`;
    return payloadOf(await io("http", { url, dataType: "jsonp", callback, timeout }), isWhole);
  }

  private giveEmptyList = (error: unknown) => {
    this.client.build.onError(error);
    return [];
  };

  /** The service stores its response as the fallback file for these parameters' values. */
  private processBackupParams() {
    const names = Object.keys(this.backupParams).filter((name) => this.params[name] !== undefined);
    this.backupParams = {};
    for (const name of names) this.backupParams[name] = this.params[name];
    Object.assign(this.params, { isbackup: true, backupParams: names.join(",") });
  }

  private getPvuuid() {
    return (this.options.ctx.__pvuuid ||= String(Date.now()));
  }
}

/** Values that differ become a list. It is searched as a string: "10" counts as part of "101". */
function joinParams(joined: UnknownRecord, params: UnknownRecord) {
  for (const [name, value] of Object.entries(params)) {
    const earlier = joined[name];
    if (!hasOwn(joined, name)) joined[name] = value;
    else if (typeof earlier === "string" && !earlier.includes(String(value)))
      joined[name] = `${earlier},${value}`;
  }
}
