// Loads data from storage, the network or a backup. A caller who takes several responses gets only better ones.
import type { Foreign } from "../../../shared/foreign";
import { attempt, guarded, throwLater } from "../../../shared/guarded";
import { ageMs } from "../../../shared/storage";
import { cacheKey, openStore } from "./response-cache";
import { gatewayParams, type Source, send } from "./transports";

export interface ResponseInfo {
  type: "cache" | "regular" | "backup" | "error";
  status: "init" | "loading" | "success" | "error" | "backupsuccess" | "backuperror";
  /** 2 for the backup, 5 for storage, 8 for the request. */
  level: number;
  /** The response before this one. */
  last: ResponseInfo | null;
}

type Handler<Data> = (data: Data, status: string, info: ResponseInfo) => void;

/** All times are in milliseconds. */
export interface LoadOptions<Data> extends Source {
  /** Enters the cache key only. */
  data?: object;
  localCacheType?: string;
  /** From this age on, a cached response is not used. */
  cacheExpiryTime?: number;
  /** Below this age, a cached response spares the request. */
  cacheValidTime?: number;
  /** How long the request may take before the cached response goes first. */
  cacheDelayTime?: number;
  multipleCallback?: boolean;
  /** A response that gets exactly `false` still goes to `success` when there is nothing better. */
  dataVerify?(response: Data): unknown;
  localCacheVerify?(response: Data): unknown;
  /** Read only after the request has failed, so `dataVerify` may set its URL. */
  backup?: Source;
  /** False makes the JSONP callback's name random, so that no shared cache serves it. */
  cache?: boolean;
  success?: Handler<Data>;
  error?: Handler<unknown>;
  complete?: Handler<unknown>;
}

interface Outcome {
  data: Foreign;
  status: "success" | "error";
  verdict?: unknown;
}

const weekMs = 7 * 86_400_000;
const callbackKeyLength = 32;
const levels = { backup: 2, cache: 5, regular: 8 };

export function get<Data>(options: LoadOptions<Data>) {
  const { cacheExpiryTime = weekMs, cacheValidTime = 0 } = options;
  const gatx = options.dataType === "gatx" && gatewayParams(options);
  const key = gatx ? cacheKey(gatx.api, gatx.data) : cacheKey(options.url, options.data);
  const store = openStore(options.localCacheType);
  const { data: cached, timestamp } = store.read(key) ?? {};
  const cachedAgeMs = ageMs(timestamp);
  const hasCached = cached !== undefined && cachedAgeMs < cacheExpiryTime;
  const caller = new Caller(options);
  const giveCached = (status: ResponseInfo["status"]) => caller.succeed("cache", status, cached);

  if (hasCached && cachedAgeMs < cacheValidTime) return giveCached("init");
  if (hasCached) setTimeout(giveCached, options.cacheDelayTime, "loading");

  options.cache = options.cache !== false;
  if (options.cache && options.dataType === "jsonp") {
    options.jsonpCallback ||= `_DLP_${Math.floor(Date.now() / cacheExpiryTime)}_${key.slice(-callbackKeyLength)}`;
  }

  async function settle(main: Outcome) {
    if (main.verdict) {
      if (!options.localCacheVerify || options.localCacheVerify(main.data)) store.write(key, main.data);
      return caller.succeed("regular", "success", main.data);
    }
    if (caller.last) return;
    if (hasCached) return giveCached("error");
    if (!options.backup?.url) return caller.fail("error", levels.regular, main, main);
    const backup = await ask(options.backup, options);
    if (backup.verdict) caller.succeed("backup", "backupsuccess", backup.data);
    else caller.fail("backuperror", levels.backup, main, backup);
  }
  ask(options, options).then(settle);
}

function ask<Data>(source: Source, { dataVerify = () => true }: LoadOptions<Data>) {
  return send(source).then(
    (data): Outcome => ({ data, status: "success", verdict: attempt(() => dataVerify(data), throwLater) }),
    (failure): Outcome => ({ data: failure, status: "error" }),
  );
}

class Caller<Data> {
  last: ResponseInfo | null = null;

  constructor(private options: LoadOptions<Data>) {}

  succeed(type: keyof typeof levels, status: ResponseInfo["status"], data: Foreign) {
    const info = this.admit(type, status, levels[type]);
    if (!info) return;
    guarded(this.options.success, undefined, data, "success", info);
    guarded(this.options.complete, undefined, data, "success", info);
  }

  fail(status: ResponseInfo["status"], level: number, main: Outcome, latest: Outcome) {
    const info = this.admit("error", status, level);
    if (!info) return;
    if (main.verdict === false) guarded(this.options.success, undefined, main.data, main.status, info);
    else guarded(this.options.error, undefined, latest.data, latest.status, info);
    guarded(this.options.complete, undefined, latest.data, latest.status, info);
  }

  private admit(type: ResponseInfo["type"], status: ResponseInfo["status"], level: number) {
    const { last } = this;
    if (last && !(this.options.multipleCallback && last.level < level)) return undefined;
    this.last = { type, status, level, last };
    console.log("[dlp]callback:", this.last);
    return this.last;
  }
}

export const jsonp = <Data>(options: LoadOptions<Data>) => get(Object.assign(options, { dataType: "jsonp" }));

export const gatx = <Data>(options: LoadOptions<Data>) => get(Object.assign(options, { dataType: "gatx" }));

/** For the recommendation service, whose backups have the form of its responses. */
export function srtv<Data>(options: LoadOptions<Data>) {
  options.dataType ||= "jsonp";
  options.backup ??= {};
  options.backup.dataType = options.dataType;
  get(options);
}
