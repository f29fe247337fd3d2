import { createEmitter } from "../../shared/async/emitter";
import { requestJsonp } from "../../shared/network/jsonp";
import { b2bGatewayHost, oldB2bGatewayHost } from "../../shared/settings/b2b";
import { appendQuery } from "../../shared/urls/query";
import { isObject } from "../../shared/values/objects";
import { randomString } from "../../shared/values/random-ids";
import { visitorInfo } from "./visitor-info";

interface CallOptions extends Omit<RequestInit, "body"> {
  /** Leaves out the cache buster. */
  noCache?: boolean;
  /** False leaves out the visitor's request token. */
  ctoken?: boolean;
  /** The call's name in timing beacons. Default: from the URL. */
  apiName?: string;
  /** Of a JSONP call, in milliseconds. */
  timeout?: number;
  /** An object other than form data is sent as JSON. */
  body?: string | object;
}

export class HttpError extends Error {
  readonly status: number;

  constructor(readonly response: Response) {
    super(`HTTP ${response.status}`);
    this.status = response.status;
  }
}

const jsonpTimeoutMs = 60_000;
const timingStatisticsId = 27132;

const events = /* @__PURE__ */ createEmitter<{ error: [HttpError] }>();

const toCurrentHost = (url: string) => url.replace(oldB2bGatewayHost, b2bGatewayHost);

function prepareUrl(url: string, { noCache, ctoken }: CallOptions) {
  const token = ctoken === false ? "" : visitorInfo.getCToken();
  const added = (noCache ? "" : `&_=${Date.now()}`) + (token && `&ctoken=${token}`);
  return toCurrentHost(added && !url.includes("?") ? `${url}?1=1${added}` : url + added);
}

/** Tells the gateway that the app's session container holds the sign-in. */
function withSessionHeader(url: string, settings: RequestInit): RequestInit {
  const host = /^https?:\/\/([^/?#]+)/.exec(url)?.[1];
  const isGateway = host === b2bGatewayHost || host === oldB2bGatewayHost;
  if (!isGateway || !navigator.userAgent.includes("MarvestaSession")) return settings;
  const headers = settings.headers instanceof Headers ? settings.headers : new Headers(settings.headers);
  headers.append("marvestaSession", "true");
  return { ...settings, headers };
}

/** Neither the request token nor a push token belongs in a log. */
const withoutTokens = (url: string) =>
  url.replace(/&(ctoken|endPoint)=[^&#]*/g, "").replace(/\?(ctoken|endPoint)=[^&#]*&?/, "?");

function sendTrack(
  url: string,
  apiName: string | undefined,
  type: "send" | "success" | "failure",
  startTime: number,
  reason?: number,
) {
  const loggedUrl = withoutTokens(url);
  const name = apiName || (/^(?:https?:)?\/\/(.*)[?#]./.exec(loggedUrl)?.[1] ?? loggedUrl);
  const failure = type === "failure" ? `|reason=${reason}|url=${loggedUrl}` : "";
  const ext = `name=${name}|type=${type}|time=${Date.now() - startTime}${failure}`;
  window.ruverov?.dotstat?.(timingStatisticsId, { ext });
}

const rawFetch = (url: string, init: RequestInit = {}) =>
  fetch(toCurrentHost(url), withSessionHeader(url, init));

async function call(method: string, address: string, options: CallOptions = {}): Promise<unknown> {
  options.method = method;
  const url = prepareUrl(address, options);
  const startTime = Date.now();
  const { body, apiName } = options;
  const payload = body instanceof FormData || typeof body === "string" ? body : undefined;
  const settings = withSessionHeader(url, {
    credentials: "same-origin",
    ...options,
    body: payload ?? (isObject(body) ? JSON.stringify(body) : undefined),
  });
  sendTrack(url, apiName, "send", startTime);
  const response = await fetch(url, settings);
  if (!response.ok) {
    sendTrack(url, apiName, "failure", startTime, response.status);
    const error = new HttpError(response);
    events.emit("error", error);
    throw error;
  }
  const data: unknown = await response.json();
  sendTrack(url, apiName, "success", startTime);
  return data;
}

async function jsonp(address: string, options: CallOptions = {}) {
  const startTime = Date.now();
  const url = prepareUrl(address, options);
  const callback = `jsonp_${randomString(12)}`;
  const timeoutMs = options.timeout ?? jsonpTimeoutMs;
  const data = await requestJsonp(appendQuery(url, `callback=${callback}`), callback, {
    timeoutMs,
  });
  sendTrack(url, options.apiName, "success", startTime);
  return data;
}

/** Calls to the site's own servers: with cache buster, request token and timing beacons. */
export const siteRequest = {
  get: (url: string, options?: CallOptions) => call("get", url, options),
  post: (url: string, options?: CallOptions) => call("post", url, options),
  put: (url: string, options?: CallOptions) => call("put", url, options),
  delete: (url: string, options?: CallOptions) => call("delete", url, options),
  jsonp,
  /** The response as it comes, whatever its status; no token and no beacon. */
  fetch: rawFetch,
  sendTrack,
  on: events.on,
  off: events.off,
  trigger: events.emit,
};
