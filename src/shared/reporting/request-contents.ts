// What monitors read of a request that has ended. They remove its secrets when they complete their record.
import { attempt } from "../guarded";
import { isPlainObject } from "../values/objects";
import type { EndedRequest } from "./request-watcher";

export const isSuccessStatus = (status: unknown) => Number(status) >= 200 && Number(status) < 300;

/** The URL after redirects. */
export const finalUrl = ({ xhr, response, url }: EndedRequest) => xhr?.responseURL || response?.url || url;

/** A URL up to its query, and the query. */
export function splitUrl(url: string): [base: string, query: string] {
  const [base = "", query = ""] = url.split("?");
  return [base, query];
}

/** A request's body as JSON; undefined when it has no such form, and for binary data: a picture would block the page. */
export const bodyJson = (body: unknown) =>
  ArrayBuffer.isView(body) ? undefined : attempt(() => JSON.stringify(body));

/** Undefined for binary data and documents. An XHR of the type "json" delivers its response parsed. */
export function xhrText({ response }: XMLHttpRequest) {
  if (typeof response === "string") return response;
  return isPlainObject(response) || Array.isArray(response) ? JSON.stringify(response) : undefined;
}

/** The headers in what `getAllResponseHeaders` returns. Asking an XHR for a hidden one prints an error. */
export function parseHeaders(text: string) {
  const headers: Record<string, string> = {};
  for (const line of text.trim().split(/[\r\n]+/)) {
    const [name, ...value] = line.split(": ");
    if (name) headers[name] = value.join(": ");
  }
  return headers;
}
