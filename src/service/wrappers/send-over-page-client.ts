import type { Build } from "../gateway/builds";
import { installGateway } from "../gateway/client";
import type { GatewayConfig, GatewayRequestParams, GatewayResponse } from "../gateway/types";

/** Brings a client to a page that has none; one that is there stays, whatever its build. */
export function ensureClient(build: Build) {
  if (!window.lib?.gatx) installGateway(build);
}

/** Sends over the page's client. */
export function sendOverClient(params: GatewayRequestParams): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const gatx = window.lib?.gatx;
    if (!gatx) throw new Error("lib.gatx is missing");
    const onSuccess = (response?: Partial<GatewayResponse>) => {
      // Older clients take it for a success when the app's bridge couldn't read the request.
      if (response?.ret?.[0] === "BZQ_ERR::PARAM_PARSE_ERROR") gatx.H5Request(params, resolve, reject);
      else resolve(response);
    };
    gatx.request(params, onSuccess, reject);
  });
}

/** Changes settings of the page's client for all later requests: one by its name, or several at once. */
export function config<Key extends keyof GatewayConfig>(
  settings: Key | GatewayConfig,
  value?: GatewayConfig[Key],
) {
  const current = window.lib?.gatx?.config;
  if (current) Object.assign(current, typeof settings === "string" ? { [settings]: value } : settings);
}
