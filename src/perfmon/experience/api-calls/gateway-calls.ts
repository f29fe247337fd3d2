import type { GatewayClient, GatewayRequest, Step } from "../../../platform/contracts/gateway";
import { attempt } from "../../../shared/guarded";
import { asString } from "../../../shared/values/objects";
import { watchGateway } from "../../monitoring/gateway-step";
import type { ExperienceSdk } from "../core/contract";
import { apiOptions, logApiCall } from "./api-entry";
import { overrule } from "./verdict";

/** Adds a step to the gateway's client: now, or when the page gets one. */
export function watchGatewayCalls(sdk: ExperienceSdk) {
  const step = watchGateway((request, durationMs) => logGatewayCall(sdk, request, durationMs));
  const addStep = (middlewares?: Step[]) => {
    if (middlewares && !middlewares.includes(step)) middlewares.push(step);
  };
  window.lib ??= {};
  if (window.lib.gatx) addStep(window.lib.gatx.middlewares);
  else {
    onAssignment(window.lib, "gatx", (client?: GatewayClient) => {
      if (client?.middlewares) addStep(client.middlewares);
      else if (client) onAssignment(client, "middlewares", addStep);
    });
  }
}

function onAssignment<Owner, Name extends keyof Owner>(
  owner: Owner,
  name: Name,
  onValue: (value: Owner[Name]) => void,
) {
  let current: Owner[Name] | undefined;
  Object.defineProperty(owner, name, {
    configurable: true,
    enumerable: true,
    get: () => current,
    set(value: Owner[Name]) {
      current = value;
      attempt(() => onValue(value));
    },
  });
}

function logGatewayCall(
  sdk: ExperienceSdk,
  { params, options: { retJson } }: GatewayRequest,
  durationMs: number,
) {
  if (!retJson) return;
  const { parseResponse, disable_send_on_success } = apiOptions(sdk);
  const context = { type: "gatx", params: params.data, url: params.api } as const;
  const ret = String(retJson.ret ?? "");
  const [code, msg] = ret.split("::");
  const parsed = attempt(() => parseResponse?.(retJson, "", context), console.error);
  const verdict = overrule({ success: ret.includes("SUCCESS"), msg, code }, parsed);
  const success = verdict.success !== false;
  if (success && disable_send_on_success === true) return;
  const headers = asString(retJson.responseHeaders);
  logApiCall(sdk, {
    ...context,
    ...verdict,
    success,
    method: params.type || "GET",
    status: /status:\s*(\d+)/.exec(headers)?.[1] ?? (retJson.code || 200),
    durationMs,
    traceId: /(?:x-aquilor-id|aquilor-traceid):\s*([a-z\d]+)/.exec(headers)?.[1],
    // `c` is the token of pages that can't read the gateway's cookies.
    response: JSON.stringify({ ...retJson, c: undefined }),
  });
}
