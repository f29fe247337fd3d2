import { asRecord, hasOwn, type UnknownRecord, valueAt } from "../../shared/values/objects";
import { fallbackHostOf, slotFallbackFile } from "../fallback/slot-fallback";
import { fedataConfig } from "../page-config";
import type { IO, JoinedBuild } from "./types";

interface BottomOptions {
  /** Slot ids, joined by ",". */
  appId?: string | number;
  backupParams?: UnknownRecord;
  reqSource?: string;
  timeout?: number;
}

/** What a caller gets of a slot's response: all of it, or its `data`. */
export const payloadOf = (response: unknown, isWhole?: boolean) =>
  isWhole ? response : valueAt(response, "data");

/** Fetches the fallback files of slots. Pages may give it a transport of their own. */
export class SrtvBottom {
  constructor(
    private build: JoinedBuild,
    private io: IO,
  ) {}

  getIO() {
    return this.io;
  }

  setIO(io: IO) {
    this.io = io;
  }

  async getBottom(options: BottomOptions) {
    const url = this.getBottomUrl(options);
    if (!url) throw new Error("必须传入appId");
    return this.getBottomData(url, options);
  }

  getBottomUrl(options: BottomOptions) {
    return this.createBottomUrl(options);
  }

  getBottomData(url: string, options: BottomOptions) {
    const callback = this.createBottomCallback(options) || undefined;
    return this.io("http", { url, dataType: "jsonp", params: {}, callback, timeout: options.timeout });
  }

  createBottomUrl(options: BottomOptions) {
    if (!options.appId) this.build.onError("创建打底url失败，请传入appId");
    return !!options.appId && this.fileOf(options).url;
  }

  createBottomCallback(options: BottomOptions) {
    if (!options.appId) this.build.onError("创建打底Callback失败，请传入appId");
    return !!options.appId && this.fileOf(options).callbackName;
  }

  /** A file's content as a map from slot id to payload. The file of a `single` slot holds no such map itself. */
  async mergeData(appIds: string | string[], content: unknown, single?: boolean, extract?: boolean) {
    const ids = String(appIds).split(",");
    const payloads: UnknownRecord = {};
    if (!content) return payloads;
    const isBare = single && ids.length === 1;
    const malformed = isBare ? [] : ids.filter((id) => !hasOwn(asRecord(valueAt(content, id)), "data"));
    if (malformed.length) throw new Error(`appId:${malformed}返回的数据格式有误`);
    for (const id of ids) payloads[id] = payloadOf(isBare ? content : valueAt(content, id), extract);
    return payloads;
  }

  private fileOf({ appId, backupParams = {}, reqSource = "" }: BottomOptions) {
    const pageHost = this.build.readsFallbackHosts && valueAt(fedataConfig().dynamicBottomDomain, reqSource);
    return slotFallbackFile(String(pageHost || fallbackHostOf(reqSource)), String(appId), backupParams);
  }
}
