import type { ErrorTracker } from "../../../platform/contracts/error-tracker";
import { attempt } from "../../../shared/guarded";
import { readCopyOrFail } from "../../../shared/reporting/read-copy";
import { bodyJson } from "../../../shared/reporting/request-contents";
import { type EndedRequest, watchRequests } from "../../../shared/reporting/request-watcher";
import { isObject, isPlainObject } from "../../../shared/values/objects";
import { recordCodes } from "../record-codes";
import { logFailure } from "./plugin-failure";

interface ApiPluginOptions {
  sampleRate?: number;
  /** Judges a response's body. An object (`errorCode` or `errCode`, `traceId`, `msg`) means that the call failed. */
  evaluate?(body: unknown): unknown;
  /** Record successful calls too. */
  fullSample?: boolean;
}

const maxBodyLength = 2048;
const tooLarge = "[too large]";

/** Records the page's XHR and fetch calls that fail. */
export function watchApiCalls(tracker: ErrorTracker, options?: ApiPluginOptions) {
  const { sampleRate = 1, evaluate, fullSample } = options ?? {};

  /** `body` is undefined for one that wasn't read. */
  function judge(request: EndedRequest, status: number, isOk: boolean, body: unknown) {
    const verdict = body !== undefined && attempt(() => evaluate?.(body));
    if (isOk && !isObject(verdict) && !fullSample) return;
    const text = body === undefined ? tooLarge : bodyText(body);
    tracker.log({
      ...describeRequest(request),
      c2: status,
      c3: text.length > maxBodyLength ? tooLarge : text,
      code: recordCodes.apiCall,
      sampleRate,
      oncePerSession: true,
      ...(isObject(verdict) && {
        c4: verdict.errorCode || verdict.errCode || "",
        c5: verdict.traceId || "",
        msg: verdict.msg || "",
      }),
    });
  }

  async function inspect(request: EndedRequest) {
    const { xhr, response, fetchArgs } = request;
    if (xhr?.status) {
      if (typeof evaluate === "function" && xhr.response instanceof Blob) return;
      judge(request, xhr.status, xhr.status === 200, xhr.response);
    } else if (response) {
      if (typeof fetchArgs?.[0] !== "string") throw new TypeError("fetch was called without a URL string");
      // It may be a download or a video: no copy is made unless it can lead to a record.
      if (response.ok && !evaluate && !fullSample) return;
      // The page has its response meanwhile: this body may be a stream that never ends.
      judge(request, response.status, response.ok, await readCopyOrFail(response));
    }
  }

  watchRequests((request) => {
    inspect(request).catch((error) => logFailure(tracker, error, request.url));
  });
}

function describeRequest({ url, method, body }: EndedRequest) {
  const [ajaxurl, query = ""] = url.split("?");
  const hasBody = method.toUpperCase() !== "GET" && body;
  return { ajaxurl, params: hasBody ? bodyJson(body) : query, c1: method };
}

/** An XHR of the type "json" delivers its response parsed. */
const bodyText = (body: unknown) =>
  isPlainObject(body) || Array.isArray(body) ? JSON.stringify(body) : String(body ?? "");
