import { withTimeout } from "../../../shared/async/with-timeout";
import { attempt } from "../../../shared/guarded";
import { readMember } from "../../../shared/reporting/error-events";
import { readCopy } from "../../../shared/reporting/read-copy";
import { parseHeaders } from "../../../shared/reporting/request-contents";
import { givenHeaders, noteFetchHeaders, readHeaders } from "../../../shared/reporting/request-headers";
import { awaitEvents, type EndedRequest, watchRequests } from "../../../shared/reporting/request-watcher";
import { isSecret } from "../../../shared/reporting/secret-names";
import { analyticsDomain } from "../../../shared/settings/analytics";
import type { ExperienceSdk } from "../core/contract";
import { type ApiCall, apiOptions, logApiCall } from "./api-entry";
import { judgeResponse, overrule } from "./verdict";

type FetchCall = Parameters<typeof fetch>;
/** A call before it is judged. */
type SeenCall = Omit<ApiCall, "success" | "msg" | "code">;

/** The statuses of calls that got none. */
const noStatus = { failedFetch: -1, abort: -2, timeout: -3 };

export function watchWebRequests(sdk: ExperienceSdk) {
  watchRequests(
    (request) => {
      const { xhr, fetchArgs } = request;
      if (!isApiCall(request)) return;
      if (xhr) onXhr(sdk, request, xhr);
      else if (fetchArgs) onFetch(sdk, request, fetchArgs).catch(() => {});
    },
    {
      awaitEnd: awaitEvents,
      // A polyfill makes its calls with XHR, where they are seen.
      fetch: !Reflect.get(window.fetch ?? {}, "polyfill"),
      onFetchCall(request) {
        attempt(() => noteFetchHeaders(request));
        copyRequestBody(request);
      },
    },
  );
}

/** Not files, not records, and not gateway calls, which a step of the gateway's client logs. */
function isApiCall({ url, fetchArgs }: EndedRequest) {
  const { method, mode } = fetchArgs?.[1] ?? {};
  return !(
    !url ||
    method === "HEAD" ||
    mode === "no-cors" ||
    ["api=", "v=", "jsv="].every((part) => url.includes(part)) ||
    url.includes(`${analyticsDomain}=`) ||
    /\.(js|css|png|jpg|gif|jpeg|webp|ico|svg)(\?.*)?$/.test(url)
  );
}

const hasBody = ({ method }: EndedRequest) => /^(POST|PUT)$/i.test(method);

/** The bodies of `Request`s, from the call on. A quick response can arrive before they have been read. */
const bodiesBeingRead = new WeakMap<EndedRequest, Promise<void>>();
/** One that is streamed may never end. */
const maxBodyWaitMs = 1000;

/** Without a body among the options, the first argument counts as one; that of a `Request` is read meanwhile. */
function copyRequestBody(request: EndedRequest) {
  const input = request.fetchArgs?.[0];
  if (request.body || !hasBody(request) || !isApiCall(request)) return;
  if (input instanceof Request) {
    const reading = readCopy(input).then((text) => {
      request.body = text;
    });
    bodiesBeingRead.set(
      request,
      withTimeout(reading, maxBodyWaitMs, () => {}),
    );
  } else request.body = input;
}

function onXhr(sdk: ExperienceSdk, request: EndedRequest, xhr: XMLHttpRequest) {
  const { cause, headers } = request;
  const isReadable = ["", "text", "json"].includes(xhr.responseType);
  judgeAndLog(sdk, {
    ...describeRequest(request),
    type: "xhr",
    status: xhr.status || (cause ? noStatus[cause] : 0),
    traceId: traceId(parseHeaders(xhr.getAllResponseHeaders())),
    response: isReadable ? xhr.response : typeTag(xhr.response),
    headers: Object.keys(headers).length ? headers : undefined,
  });
}

async function onFetch(sdk: ExperienceSdk, request: EndedRequest, call: FetchCall) {
  const { response } = request;
  const headers = givenHeaders(call) instanceof Headers ? request.headers : undefined;
  if ("error" in request) {
    const msg = readMember(request.error, "message");
    const status = noStatus.failedFetch;
    await bodiesBeingRead.get(request);
    logApiCall(sdk, { ...describeRequest(request), type: "fetch", headers, success: false, msg, status });
  } else if (response instanceof Response) {
    // The copy is made at once, before the page reads the response.
    const content = await readContent(response, call[1]);
    await bodiesBeingRead.get(request);
    judgeAndLog(sdk, {
      ...describeRequest(request),
      type: "fetch",
      headers,
      status: response.status,
      traceId: traceId(readHeaders(response.headers)),
      response: content,
    });
  }
}

/** The group's fetch wrapper knows the option `originResponse` and the method "jsonp". */
async function readContent(response: Response, options: RequestInit & { originResponse?: unknown } = {}) {
  if (options?.originResponse) return response.clone();
  const type = response.headers.get("content-type");
  const isRead = options?.method === "jsonp" || !type || /json|text/i.test(type);
  const text = isRead ? await readCopy(response) : undefined;
  return text ?? (type ? `[${type}]` : undefined);
}

function judgeAndLog(sdk: ExperienceSdk, call: SeenCall) {
  const { response, status, type, params, url } = call;
  const { parseResponse, disable_send_on_success } = apiOptions(sdk);
  const parsed = attempt(() => parseResponse?.(response, status, { type, params, url }));
  const verdict = overrule(judgeResponse(response, status), parsed);
  const isSuccess = type === "fetch" ? verdict.success !== false : verdict.success === true;
  if (!isSuccess || disable_send_on_success !== true) logApiCall(sdk, { ...call, ...verdict });
}

function describeRequest(request: EndedRequest) {
  const { method, body, sentAt, endedAt } = request;
  const [url = "", params] = request.url.split("?");
  return {
    url,
    params,
    method,
    durationMs: endedAt - sentAt,
    body: hasBody(request) ? bodyText(body) : undefined,
  };
}

const traceId = (headers: Record<string, string>) => headers["aquilor-traceid"] || headers["x-aquilor-id"];
const typeTag = (value: unknown) => Object.prototype.toString.call(value);

function bodyText(body: unknown) {
  if (body === undefined || body === null || typeof body === "string") return body;
  if (body instanceof URLSearchParams) return String(body);
  if (!(body instanceof FormData)) return typeTag(body);
  const pairs: string[] = [];
  body.forEach((value, name) => {
    // Before the values are joined unencoded: an "&" in one of them would hide what follows it.
    const text = typeof value === "string" ? value : typeTag(value);
    pairs.push(`${name}=${isSecret(name, text) ? "" : text}`);
  });
  return pairs.join("&");
}
