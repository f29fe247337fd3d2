import type { Build } from "../gateway/builds";
import { installGateway } from "../gateway/client";
import type { GatewayConfig, GatewayRequestParams } from "../gateway/types";

/** Brings a client to a page that has none; one that is there stays, whatever its build. */
export function ensureClient(build: Build) {
  if (!window.lib?.gatx) installGateway(build);
}

/** Sends over the page's client; what an app's bridge could not read goes out again without the bridge. */
export function sendOverClient(params: GatewayRequestParams): Promise<any> {
  return new Promise((resolve, reject) => {
    const gatx = window.lib!.gatx!;
    const receive = (answer: any) => {
      if (answer?.ret?.[0] === "BZQ_ERR::PARAM_PARSE_ERROR") gatx.H5Request(params, resolve, reject);
      else resolve(answer);
    };
    gatx.request(params, receive, reject);
  });
}

/** Changes settings of the page's client for all later requests: one by its name, or several at once. */
export function config(settings: string | GatewayConfig, value?: unknown) {
  const known = window.lib?.gatx?.config;
  if (known) Object.assign(known, typeof settings === "string" ? { [settings]: value } : settings);
}
