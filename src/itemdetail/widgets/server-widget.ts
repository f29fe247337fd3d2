/*
 * Asks one service by JSONP or by a script that sets a global, and gives the result to a callback
 * and to listeners. `request` first looks in the cache, then triggers "beforeSend" and loads what
 * it lacks; the answer goes through `accept` or `fail` to `finish`, which triggers "request",
 * calls back and triggers "complete". A cached answer takes the same last step, but before
 * `request` returns. Cache lists are kept by URL, and their entries by the JSON of the server's
 * own parameters merged with the request's.
 */
import jsonpFetch from "../../service/fetch/jsonp-fetch";
import { attempt, guarded, throwLater } from "../../shared/guarded";
import { globalsByName } from "../../shared/runtime";
import { parseJson } from "../../shared/values/parse-json";
import { div, element, fill, track } from "../kit";
import Events from "../libraries/events";
import type { Params } from "../model/sku-types";

interface Server {
  url: string;
  /** Sent with every request. */
  data?: Params;
  charset?: string;
  type?: string;
  /** "script" for a script that sets the global named by the parameter `globalVar`; all else is JSONP. */
  dataType?: string;
  /** For scripts, in milliseconds. */
  timeout?: number;
}

interface CacheEntry {
  key: string;
  data: unknown;
  time: number;
}

/** 201: no response, or a refused one. 202: the request failed. */
type RequestError = { code: 201 | 202; msg?: string } | null;
type Callback = (error: RequestError, data?: unknown) => void;
type Settings = Partial<
  Pick<ServerWidget, "server" | "cache" | "cacheSize" | "maxAge" | "data" | "validate" | "parse">
>;

const jsonpTimeoutMs = 3000;

/** Requests to one service, with events and a cache in memory. */
export default class ServerWidget extends Events<{
  beforeSend: [];
  request: [{ err: RequestError; data?: unknown }];
  complete: [];
}> {
  /**
   * A `server` in the settings replaces this object as a whole: one with just a URL and a
   * `dataType` has no charset and no timeout.
   */
  server: Server = { url: "", data: {}, charset: "utf-8", type: "POST", dataType: "text", timeout: 2000 };
  cache = false;
  /** Entries for each URL. */
  cacheSize = 10;
  /** In milliseconds. */
  maxAge = 3_600_000;
  /** The cache by URL, oldest first. */
  data: Record<string, CacheEntry[]> = {};
  loading = false;

  constructor({ loadingTarget, ...settings }: Settings & { loadingTarget?: Element } = {}) {
    super();
    // Functions given as `validate` or `parse` become properties of the instance and hide the
    // methods of the class.
    Object.assign(this, settings);
    if (!loadingTarget) return;
    const mark = div("ui-loading", element("i"));
    this.on("beforeSend", () => fill(loadingTarget, mark));
    this.on("complete", () => mark.remove());
  }

  getServerData() {
    return this.server.data;
  }

  /**
   * The new parameters win over old ones of the same name and stay for later requests. They are
   * part of the cache's keys too, so entries saved under other values are no longer found.
   */
  updateServerData(params: Params) {
    this.server.data = this.merge(params);
    return this;
  }

  validate(_response: unknown) {
    return true;
  }

  parse(response: unknown) {
    return response;
  }

  request(params: Params = {}, callback?: Callback) {
    // Undefined stands for "not cached", so a response that was parsed to undefined is asked for
    // again.
    const cached = this.cache ? this.getData(params) : undefined;
    const finish: Callback = (err, data) => {
      this.trigger("request", { err, data });
      guarded(callback, undefined, err, data);
      // The callback still sees `loading` as true, listeners of "complete" see false. A cached
      // answer leaves it alone, since another request may be under way.
      if (cached === undefined) this.loading = false;
      this.trigger("complete");
    };
    const { url, dataType } = this.server;
    const isScript = dataType === "script";
    const fail = () => {
      finish({ code: 202, msg: isScript ? "请求失败" : "error" });
      track("jsonp.err", "bat", { type: "error", msg: url });
    };
    const accept = (response: unknown) => {
      // An empty response is refused before `validate` sees it. The object around the data keeps a
      // parsed 0 or "" from looking like a refusal. If a check or the parser throws, that counts
      // as a refusal, and the error surfaces later.
      const parsed = attempt(
        () => !!response && this.validate(response) && { data: this.parse(response) },
        throwLater,
      );
      if (!parsed) return finish({ code: 201 }, response);
      if (this.cache) this.saveData(params, parsed.data);
      finish(null, parsed.data);
    };

    if (cached === undefined) this.loading = true;
    this.trigger("beforeSend");
    // `accept` and `fail` are handed to one `then`, so an error thrown within `accept` doesn't run
    // `fail` and finish the request twice.
    if (cached !== undefined) finish(null, cached);
    else if (isScript) this.loadScript(this.merge(params), accept, fail);
    else this.loadJsonp(this.merge(params)).then(accept, fail);
    return this;
  }

  saveData(params: Params, data: unknown) {
    attempt(() => {
      // The order of parameters counts: `{ a: 1, b: 2 }` and `{ b: 2, a: 1 }` have different keys
      // unless the server's data fixes the order.
      const key = JSON.stringify(this.merge(params));
      const list = [
        ...this.getCacheList().filter((entry) => entry.key !== key),
        { key, data, time: Date.now() },
      ];
      // A save adds one entry at most, so dropping the first, which is the oldest, is enough to
      // keep the limit.
      if (list.length > this.cacheSize) list.shift();
      this.saveCacheList(list);
    });
  }

  getData(params: Params) {
    // What has no key, such as a circular object, was never stored.
    const key = attempt(() => JSON.stringify(this.merge(params)));
    // Entries that are too old are passed over, not removed; they go when newer ones push them out
    // or the same key is saved again.
    return this.getCacheList().find((entry) => entry.key === key && Date.now() - entry.time < this.maxAge)
      ?.data;
  }

  getCacheList() {
    return (this.data[this.server.url] ??= []);
  }

  saveCacheList(list: CacheEntry[]) {
    this.data[this.server.url] = list;
  }

  private merge(params: Params): Params {
    return { ...this.server.data, ...params };
  }

  private loadScript({ globalVar }: Params, accept: (response: unknown) => void, error: () => void) {
    const { url, charset, timeout: timeoutMs = 0 } = this.server;
    // The global is read only after the script has run. The loader takes its timeout in seconds,
    // so 2000 becomes 2.
    const success = () => accept(globalsByName[String(globalVar)]);
    window.rozadere?.getScript(url, {
      charset,
      timeout: timeoutMs / 1000,
      crossorigin: false,
      success,
      error,
    });
  }

  private async loadJsonp(body: Params) {
    const options = { method: "jsonp", body, credentials: "include", timeout: jsonpTimeoutMs } as const;
    const response = await (await jsonpFetch(this.server.url, options)).json();
    if (typeof response !== "string") return response;
    // Text that doesn't parse is handed on as it is, without the control characters.
    const text = response.split("\x01").join("");
    return parseJson(text) ?? text;
  }
}
