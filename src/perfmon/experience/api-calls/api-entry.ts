import { withoutSecretHeaders, withoutSecrets } from "../../../shared/reporting/credential-removal";
import { asRecord } from "../../../shared/values/objects";
import type { ExperienceSdk } from "../core/contract";
import { inMiniProgramApp } from "../core/mini-program";
import { shorten } from "../shorten";
import type { ApiOptions, CallContext, Verdict } from "./verdict";

export interface ApiCall extends CallContext, Verdict {
  method: string;
  status: unknown;
  durationMs: number;
  traceId?: string;
  /** Of these two, only strings are recorded. */
  body?: unknown;
  response?: unknown;
  headers?: Record<string, string>;
}

const maxBodyLength = 200;
const maxResponseLength = 30_000;
const miniProgramMaxResponseLength = 2000;

/** Read for each call: the page may change them at any time. */
export const apiOptions = (sdk: ExperienceSdk): ApiOptions => asRecord(sdk.getConfig("plugin_api"));

/** To clean megabytes takes its time. */
const maxCleanedLength = 50_000;

const safeText = (value: unknown) =>
  typeof value === "string" ? withoutSecrets(value.slice(0, maxCleanedLength)) : undefined;

export function logApiCall(sdk: ExperienceSdk, call: ApiCall) {
  const inMiniProgram = window.my && inMiniProgramApp();
  sdk.log("api", {
    url: call.url,
    method: call.method.toUpperCase(),
    success: call.success,
    msg: call.msg,
    status: call.status,
    code: call.code,
    duration: call.durationMs,
    trace_id: call.traceId,
    params: safeText(call.params),
    body: shorten(safeText(call.body), maxBodyLength),
    response: shorten(
      safeText(call.response),
      inMiniProgram ? miniProgramMaxResponseLength : maxResponseLength,
    ),
    headers: call.headers && withoutSecretHeaders(call.headers),
    rtype: call.type,
  });
}
