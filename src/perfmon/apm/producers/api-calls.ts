import { withoutSecrets } from "../../../shared/reporting/credential-removal";
import { bodyJson, finalUrl, parseHeaders } from "../../../shared/reporting/request-contents";
import { type EndedRequest, watchRequests } from "../../../shared/reporting/request-watcher";
import { encodeText } from "../../../shared/values/text-encoding";
import type { Config } from "../core/config";
import { caught, debug } from "../core/log";
import type { Sdk } from "../core/sdk";
import { describeError } from "./errors";

const maxDurationMs = 30_000;
const maxQueryLength = 2048;
const maxBodyLength = 202_752;
const callTypes = { xhr: 1, fetch: 2 };

export function watchApiCalls(sdk: Sdk) {
  const { hookXHR, hookFetch } = sdk.config;
  watchRequests((request) => caught(() => recordCall(sdk, request)), { xhr: !!hookXHR, fetch: !!hookFetch });
  if (hookXHR) debug("XHR hook success");
  if (hookFetch) debug("fetch hook success");
}

function recordCall({ config, dsn, collect }: Sdk, request: EndedRequest) {
  const { xhr, response, error, endedAt, openedAt } = request;
  const isOwn = !!dsn && finalUrl(request).includes(`${dsn}/apm_`);
  if (!xhr && !response && !isOwn) return collect("error", describeError(error));
  if (endedAt - openedAt > maxDurationMs || !dsn || isOwn) {
    return debug(xhr ? "ajax ignored" : "fetch ignored");
  }
  const record = () => caught(() => collect("api", describeCall(config, request)));
  // `fetch` still has to hand the response to the page, which comes first.
  if (response) setTimeout(record);
  else record();
}

function describeCall({ traceKey, xhrConfig, fetchConfig }: Config, request: EndedRequest) {
  const { xhr, response, method, body } = request;
  const [url, ...query] = finalUrl(request).split("?");
  const status = (xhr ?? response)?.status ?? 0;
  const hasFailed = status === 0 || status >= 400;
  const { enableReqBody } = xhr ? xhrConfig : fetchConfig;
  return {
    url,
    method,
    rt: request.endedAt - request.openedAt,
    rc: status,
    type: xhr ? callTypes.xhr : callTypes.fetch,
    traceid: traceKey && (xhr ? xhrHeader(xhr, traceKey) : response?.headers.get(traceKey)),
    req_query: textOrLength(query.join("?"), maxQueryLength),
    req_body: hasFailed && enableReqBody ? textOrLength(bodyText(body), maxBodyLength) : "",
  };
}

function xhrHeader(xhr: XMLHttpRequest, name: string) {
  const headers = parseHeaders(xhr.getAllResponseHeaders());
  // Today's browsers list the names in lower case.
  return headers[name] ?? headers[name.toLowerCase()];
}

const bodyText = (body: unknown) =>
  typeof body === "string" ? body : ((body ? bodyJson(body) : undefined) ?? "");

function textOrLength(text: string, maxEncodedLength: number) {
  const safe = withoutSecrets(text);
  return encodeText(safe).length > maxEncodedLength ? `>${text.length}` : safe;
}
