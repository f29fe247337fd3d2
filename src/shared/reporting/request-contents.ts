// What monitors read of a request that has ended. They remove its secrets when they complete their record.
import { attempt } from "../guarded";
import { isPlainObject } from "../values/objects";
import type { EndedRequest } from "./request-watcher";

/** While a copy is being read, the page can't close the connection. */
const maxReadMs = 10_000;
/** Longer texts are downloads: decoding one would hold up the page, and no record has room for it. */
const maxTextLength = 1_000_000;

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

/** Downloads, and streams that don't end. */
const isNoText = (type: string) =>
  /event-stream|^(image|audio|video|font)\/|octet-stream|zip|pdf/i.test(type);

/**
 * The text of a response, or of a `Request` that is yet to be sent, read from a copy: call this before the page reads
 * or sends it. Undefined for what is no text, is too long or doesn't end; rejects when it breaks off.
 */
export async function readCopyOrFail(original: Response | Request): Promise<string | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  try {
    const { headers } = original;
    // A copy costs time even unread: the page's own bytes then pass through it.
    if (isNoText(headers.get("content-type") ?? "") || Number(headers.get("content-length")) > maxTextLength)
      return undefined;
    const copy = original.clone();
    if (!copy.body) return await copy.text();
    const reader = copy.body.getReader();
    const decoder = new TextDecoder();
    let isComplete = true;
    const giveUp = () => {
      isComplete = false;
      reader.cancel().catch(() => {});
    };
    timer = setTimeout(giveUp, maxReadMs);
    let text = "";
    for (let chunk = await reader.read(); !chunk.done; chunk = await reader.read()) {
      text += decoder.decode(chunk.value, { stream: true });
      if (text.length > maxTextLength) giveUp();
    }
    return isComplete ? text + decoder.decode() : undefined;
  } finally {
    clearTimeout(timer);
  }
}

/** The same, and undefined also for a stream that breaks off. */
export const readCopy = (original: Response | Request) => readCopyOrFail(original).catch(() => undefined);

/** The headers in what `getAllResponseHeaders` returns. Asking an XHR for a hidden one prints an error. */
export function parseHeaders(text: string) {
  const headers: Record<string, string> = {};
  for (const line of text.trim().split(/[\r\n]+/)) {
    const [name, ...value] = line.split(": ");
    if (name) headers[name] = value.join(": ");
  }
  return headers;
}
