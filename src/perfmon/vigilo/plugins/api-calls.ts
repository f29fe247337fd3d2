/*
 * Watches three kinds of requests and turns each finished one into an API record. The hooks set in
 * `init` act at two moments: before an XHR or fetch is sent they may add trace headers, and when
 * it has ended they build a record. XHR and fetch share one record builder, while gateway calls
 * make their own. All records pass through `sendData`, which decides whether they reach the
 * reporter. The options object is shared with the page and read again at each request, so later
 * changes to most options take effect.
 */
import release from "release:vigilo-interface";
import type { GatewayRequest } from "../../../platform/contracts/gateway";
import { attempt } from "../../../shared/guarded";
import { withoutSecretHeaders } from "../../../shared/reporting/credential-removal";
import { readMember } from "../../../shared/reporting/error-events";
import { readCopy } from "../../../shared/reporting/read-copy";
import {
  bodyJson,
  finalUrl,
  isSuccessStatus,
  parseHeaders,
  splitUrl,
  xhrText,
} from "../../../shared/reporting/request-contents";
import { addHeaders, noteFetchHeaders, readHeaders } from "../../../shared/reporting/request-headers";
import { type EndedRequest, watchRequests } from "../../../shared/reporting/request-watcher";
import { isSecret } from "../../../shared/reporting/secret-names";
import { collectorMarkers } from "../../../shared/settings/monitoring";
import { randomUuid } from "../../../shared/values/random-ids";
import { apiKinds, isPageRequest, maxApiCallMs } from "../../monitoring/api-records";
import { watchGateway } from "../../monitoring/gateway-step";
import { API, type LogRecord } from "../../monitoring/log-record";
import { MonitorPlugin, type PluginEntry } from "../plugin-contract";
import { registerPlugin } from "../plugin-registry";
import type { VigiloReporter } from "../reporter";

/** Read at each request, except the first three. */
interface ApiOptions extends PluginEntry {
  /**
   * XHR and fetch are watched unless these are exactly `false`; the gateway is watched if its
   * option is exactly `true`.
   */
  enableXHR?: boolean;
  enableFetch?: boolean;
  enableGatx?: boolean;
  /** Which other origins get the trace headers. Their servers have to allow them. */
  enableCorsTrace?(url: string): boolean;
  /** The trace headers: for each name, what makes its value. */
  requestHeaders?: Record<string, () => string>;
  /**
   * Bodies and headers stay out of the records unless asked for here. `withReqHeader` also decides
   * whether the request's trace id is recorded.
   */
  withReqBody?: boolean;
  withReqHeader?: boolean;
  withRespBody?: boolean;
  withRespHeader?: boolean;
}

type HeaderMap = Record<string, string>;

/**
 * A response without a content type counts as not text, so its body isn't recorded.
 * "application/json" passes, "image/png" doesn't.
 */
const isText = (headers: HeaderMap) => /text|json|xml/i.test(headers["content-type"] ?? "");
/**
 * Secret headers are taken out before the rest becomes a string, while they can still be told
 * apart by name.
 */
const headersJson = (headers: HeaderMap) => JSON.stringify(withoutSecretHeaders(headers));
/**
 * Relative addresses are resolved against the page, so "/api/list" counts as the same origin.
 */
const isSameOrigin = (url: string) => attempt(() => new URL(url, location.href).origin) === location.origin;

/** Reports the page's XHR, fetch and gateway calls, and adds headers by which servers trace them. */
class VigiloInterfacePlugin extends MonitorPlugin {
  static pluginId = "VigiloInterfacePlugin";
  pluginVer = release;
  declare options: ApiOptions;
  /**
   * Keeps a second call of a hook method from watching the same requests twice, which would record
   * each of them twice.
   */
  private hooked = { xhr: false, fetch: false, gateway: false };

  constructor(options: ApiOptions) {
    super(options);
    this.options = options;
  }

  init(reporter: VigiloReporter) {
    const { options } = this;
    this.reporter = reporter;
    if (options.enableXHR !== false) this.hookXHR();
    if (options.enableFetch !== false) this.hookFetch();
    if (options.enableGatx === true) this.hookGatx();
    options.enableCorsTrace ??= () => false;
    // The two built-in makers are copied last, so they replace the page's makers of the same
    // names. They are functions so that each request gets a fresh id and the `bid` the reporter
    // has at that time. The id is a UUID without its four hyphens, 32 characters long.
    options.requestHeaders = Object.assign(options.requestHeaders ?? {}, {
      "x-obsly-reqid": () => randomUuid().replace(/-/g, ""),
      "x-obsly-bid": () => reporter.bid,
    });
  }

  hookXHR() {
    if (this.hooked.xhr) return;
    this.hooked.xhr = true;
    watchRequests((request) => this.onXhr(request), {
      fetch: false,
      // An XHR takes headers only between `open` and `send`, so they have to be added at this
      // point.
      onXhrOpen: (request) => addHeaders(request, this.traceHeaders(request.url)),
    });
  }

  hookFetch() {
    const { reporter } = this;
    if (this.hooked.fetch) return;
    this.hooked.fetch = true;
    if (typeof window === "undefined") {
      reporter.print("global this is null ignore hook fetch");
      return;
    }
    // `onFetch` is async, so its failures arrive as a rejected promise. Without the `catch` they
    // would surface in the page as unhandled rejections.
    watchRequests((request) => this.onFetch(request).catch(this.reportPluginError), {
      xhr: false,
      onFetchCall: (request) => this.onFetchCall(request),
    });
  }

  hookGatx() {
    const middlewares = window.lib?.gatx?.middlewares;
    // Without the gateway library the flag stays unset, so a later call can still hook it.
    if (!middlewares || this.hooked.gateway) return;
    this.hooked.gateway = true;
    middlewares.push(watchGateway((request, durationMs) => this.onGatewayCall(request, durationMs)));
  }

  private traceHeaders(url: string) {
    const { enableTrace, enableCorsTrace, requestHeaders = {} } = this.options;
    // A custom header on a cross-origin request makes the browser ask the server first, and the
    // request fails if the server refuses it. So other origins need the page's consent through
    // `enableCorsTrace`.
    if (enableTrace !== true || !(isSameOrigin(url) || attempt(() => enableCorsTrace?.(url)))) {
      this.reporter.print("not shoot the trace rule, setting req header");
      return undefined;
    }
    this.reporter.print("shoot the trace rule, setting req header", url);
    const headers: HeaderMap = {};
    for (const [name, makeValue] of Object.entries(requestHeaders)) headers[name] = makeValue();
    return headers;
  }

  /** Where the headers can't be read or added to, the call is made and reported all the same. */
  private onFetchCall(request: EndedRequest) {
    try {
      addHeaders(request, this.traceHeaders(request.url));
      noteFetchHeaders(request);
    } catch (error) {
      this.reporter.print(error).reportJSError(error, { bid: "vigilo-next", msg: "fetch api header error" });
    }
  }

  private onXhr(request: EndedRequest) {
    const { xhr, method, openedAt, headers, body } = request;
    if (!xhr) return;
    const { withReqBody, withRespBody } = this.options;
    const responseHeaders = this.transferXhrRspHeader(xhr.getAllResponseHeaders());
    // An XHR ignores a body given to a GET request, so none is recorded for it.
    const sentBody = withReqBody && body && method.toUpperCase() !== "GET" ? bodyJson(body) : undefined;
    // A successful XHR has no message, unlike a fetch, which records its status text either way.
    const message = this.isReqSuccess(xhr.status) ? undefined : xhr.statusText;
    const text = withRespBody && isText(responseHeaders) ? xhrText(xhr) : undefined;
    const url = finalUrl(request);
    const record = this.buildFetchBaseLog(
      url,
      method,
      xhr.status,
      openedAt,
      headers,
      sentBody,
      message,
      responseHeaders,
    );
    // The fields after the spread replace those of the fetch record. Headers that weren't recorded
    // become `null`, which `JSON.stringify` keeps, whereas it drops `undefined`.
    this.sendData({
      ...record,
      w_type: apiKinds.xhr,
      w_resp: text,
      w_rshd: record.w_rshd ?? null,
    });
  }

  private async onFetch(request: EndedRequest) {
    const { response, error, method, openedAt, headers, body } = request;
    const { withReqBody, withRespBody } = this.options;
    const responseHeaders = response && readHeaders(response.headers);
    // Built before the body is awaited, so `w_rt` doesn't include the time spent reading the copy.
    // A fetch that failed has no response: its status becomes -1 and its message comes from the
    // error.
    const record = this.buildFetchBaseLog(
      finalUrl(request),
      method,
      response ? response.status : -1,
      openedAt,
      headers,
      withReqBody && body ? bodyJson(body) : undefined,
      response ? response.statusText : readMember(error, "message"),
      responseHeaders,
    );
    if (withRespBody && responseHeaders && isText(responseHeaders)) {
      record.w_resp = (await readCopy(response)) ?? "";
    }
    this.sendData(record);
  }

  private onGatewayCall({ params, options }: GatewayRequest, durationMs: number) {
    const { enableXHR, withReqBody, withRespBody } = this.options;
    const { H5Request, getJSON, postJSON, querystring = {}, postdata, retJson } = options;
    // A gateway call made over XHR has already been seen by the XHR hook and would be recorded
    // twice. With `enableXHR: false` nothing else records it, so it goes on.
    const isRecordedAsXhr = enableXHR !== false && H5Request && (getJSON || postJSON);
    if (isRecordedAsXhr || !retJson?.ret) return;
    // A list of results becomes one string here, so a single search for "SUCCESS" covers both
    // forms.
    const ret = String(retJson.ret);
    this.sendData({
      w_type: apiKinds.gateway,
      w_res: params.api,
      // Before the values are joined unencoded: an "&" in one of them would hide what follows it.
      w_param: Object.entries(querystring)
        .map(([name, value]) => `${name}=${isSecret(name, value) ? "" : value}`)
        .join("&"),
      w_method: params.type,
      w_rc: retJson.code ?? 200,
      w_rt: durationMs,
      w_body: withReqBody && postdata?.data ? bodyJson(postdata.data) : null,
      w_resp: withRespBody ? bodyJson(retJson.data ?? {}) : undefined,
      msg: ret.includes("SUCCESS") ? "" : ret,
    });
  }

  /** The record of a fetch call; that of an XHR differs in a few fields. */
  buildFetchBaseLog(
    url: string,
    method: string,
    status: number,
    startedAt: number,
    requestHeaders: HeaderMap,
    body: string | undefined,
    message: unknown,
    responseHeaders?: HeaderMap,
  ): LogRecord {
    // The duration runs up to this call: started at 1000 and built at 1250, the record gets a
    // `w_rt` of 250.
    const { withReqHeader, withRespHeader } = this.options;
    const [base, query] = splitUrl(url);
    return {
      w_type: apiKinds.fetch,
      w_res: base,
      w_param: query,
      w_method: method,
      w_rc: status,
      w_rt: Date.now() - startedAt,
      w_body: body,
      w_hd: withReqHeader ? headersJson(requestHeaders) : undefined,
      w_trace_reqid: withReqHeader ? requestHeaders["x-obsly-reqid"] : undefined,
      w_rshd: withRespHeader && responseHeaders ? headersJson(responseHeaders) : undefined,
      w_trace_serverid: responseHeaders?.["x-obsly-serverid"],
      msg: message,
    };
  }

  sendData(record: LogRecord) {
    const { reporter, options, pluginVer } = this;
    // Stops records but not headers: the hooks have added those before the request was sent.
    if (options.onlyForTrace === true) return;
    // A duration equal to the limit is already dropped. A record without `w_rt` passes that test,
    // because comparisons with `NaN` are false.
    if (!this.whiteList(String(record.w_res ?? "")) || Number(record.w_rt) >= maxApiCallMs) {
      reporter.print("api addr in black list or rt over limit ignore this log item");
    } else reporter.report({ ...record, category: API, sampleRate: options.sampleRate, pluginVer });
  }

  /**
   * True for addresses that may be recorded. The collector's markers are passed along so that the
   * monitor's own requests can be told from the page's.
   */
  whiteList(url: string) {
    return isPageRequest(url, collectorMarkers);
  }

  transferXhrRspHeader(text: string) {
    return parseHeaders(text);
  }

  isReqSuccess(status: number) {
    return isSuccessStatus(status);
  }

  /** Failures of the hooks end here: the page's requests must not notice them. */
  reportPluginError() {}
}

// Runs as the script is evaluated, so `loadPlugins` finds the class under "interface" once the
// file has loaded.
registerPlugin("interface", VigiloInterfacePlugin);
