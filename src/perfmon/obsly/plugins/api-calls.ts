import { withoutSecretFields, withoutSecrets } from "../../../shared/reporting/credential-removal";
import { readCopy } from "../../../shared/reporting/read-copy";
import {
  bodyJson,
  finalUrl,
  isSuccessStatus,
  splitUrl,
  xhrText,
} from "../../../shared/reporting/request-contents";
import { type EndedRequest, watchRequests } from "../../../shared/reporting/request-watcher";
import { olderCollectorMarkers } from "../../../shared/settings/monitoring";
import { asRecord } from "../../../shared/values/objects";
import { apiKinds, isPageRequest, maxApiCallMs } from "../../monitoring/api-records";
import { API, JSERR, type LogRecord } from "../../monitoring/log-record";
import type { ObslyReporter } from "../reporter";

interface ApiOptions {
  enable?: boolean;
  sampleRate?: number | string;
  /** Returns nothing to drop the record, or what to add: `bizCode`, `msg`, `resp`, `c1` to `c5`, `bl1` to `bl5`. */
  errorFilter?(call: { url: string; status: number; response: string }): unknown;
  /** Failed calls carry their request's body, and their response. */
  withBody?: boolean;
  withResp?: boolean;
}

const maxResponseLength = 2048;
const tooLarge = "[response content too large]";
const ownFailure = { bid: "obslyreporter", cid: "jssdk", category: JSERR, sampleRate: 1 };

/** Reports the page's XHR and fetch calls. A fetch that gets no response leaves no record. */
export function obslyinterfacePlugin(reporter: ObslyReporter, options?: ApiOptions) {
  const { enable = true } = options ?? {};
  if (reporter.env !== "browser") return;
  reporter.logger.log(enable ? "obslyinterfacePlugin已开启" : "obslyinterfacePlugin已关闭");
  if (!enable) return;
  watchRequests((request) => {
    reportCall(reporter, request, options ?? {}).catch((error) => reporter.reportError(error, ownFailure));
  });
}
obslyinterfacePlugin.pluginId = "api";

async function reportCall(reporter: ObslyReporter, request: EndedRequest, options: ApiOptions) {
  const { xhr, response, method, body, openedAt, endedAt } = request;
  const { sampleRate, errorFilter, withBody, withResp } = options;
  const status = (xhr ?? response)?.status;
  const [url, query] = splitUrl(finalUrl(request));
  const durationMs = endedAt - openedAt;
  if (status === undefined || durationMs >= maxApiCallMs || !isPageRequest(url, olderCollectorMarkers))
    return;

  const hasFilter = typeof errorFilter === "function";
  const needsText = hasFilter || (withResp && !isSuccessStatus(status));
  const read = () => (xhr ? xhrText(xhr) : response && readCopy(response).then((text) => text ?? tooLarge));
  const text = (needsText && (await read())) || "";
  const verdict = hasFilter ? errorFilter({ url, status, response: text }) : true;
  if (hasFilter) reporter.logger.log("api errorFilter执行结果：", verdict);
  if (!verdict) return;

  const { bizCode, msg, resp, ...further } = asRecord(verdict);
  const code = bizCode ?? status;
  const hasFailed = !isSuccessStatus(code);
  const record: LogRecord = {
    category: API,
    sampleRate,
    w_res: url,
    w_param: query,
    w_body: hasFailed && withBody && body && method.toUpperCase() !== "GET" ? bodyJson(body) : "",
    w_method: method,
    w_rc: code,
    w_rt: durationMs,
    w_resp: hasFailed && withResp ? withoutSecretFields(resp) || loggedResponse(text) : "",
    msg: msg || "",
    w_type: apiKinds.xhr,
  };
  for (const [name, value] of Object.entries(further)) if (/^(c|bl)[1-5]$/.test(name)) record[name] = value;
  reporter.report(record);
}

const loggedResponse = (text: string) => (text.length > maxResponseLength ? tooLarge : withoutSecrets(text));
