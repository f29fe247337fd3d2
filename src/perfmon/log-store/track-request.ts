// The web-tracking interface of the cloud's log service.
import { withTimeout } from "../../shared/async/with-timeout";

export const defaultApiVersion = "0.6.0";
const requestTimeoutMs = 20_000;
/** In characters, of up to three bytes each. Browsers let 64 KB of requests outlive a page. */
const maxKeptLength = 15_000;

export const trackUrl = (host: string, store: string) => `//${host}/logstores/${store}/track`;

/** Posts logs to a store, fire and forget. Nothing is retried. */
export function postLogs(url: string, topic: string, logs: object[], apiVersion = defaultApiVersion) {
  const body = JSON.stringify({ __topic__: topic, __logs__: logs });
  fetchWithTimeout(url, {
    method: "POST",
    credentials: "omit",
    headers: {
      "Content-Type": "application/json",
      "x-log-apiversion": apiVersion,
      // In characters, not bytes.
      "x-log-bodyrawsize": String(body.length),
    },
    body,
    keepalive: body.length < maxKeptLength,
    timeout: requestTimeoutMs,
  }).catch(() => {});
}

const namedError = (name: string, message: string) => Object.assign(new Error(message), { name });

/** Rejects with a "NetworkError", or a "TimeoutError" after `timeout` milliseconds. The request goes on. */
export async function fetchWithTimeout(
  url: string,
  { timeout = 0, ...options }: RequestInit & { timeout?: number },
) {
  const request = fetch(url, options).catch((error: Error) => {
    throw namedError("NetworkError", error.message);
  });
  if (timeout <= 0) return request;
  return withTimeout(request, timeout, () => {
    throw namedError("TimeoutError", `fetch('${url}') timeout after ${timeout}ms`);
  });
}
