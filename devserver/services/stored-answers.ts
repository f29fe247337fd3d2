import { gatewayFallbackHost } from "../../src/shared/settings/gateway.ts";
import { answerCall } from "../gateway/api.ts";
import type { Service } from "../service.ts";

/**
 * The content network's copies of gateway answers, at `/gatx/<api>_<version>/<data>`. Here each is made when
 * it is asked for, as the gateway answers a visitor whom it doesn't know.
 */
export const service: Service = {
  hosts: [gatewayFallbackHost],
  async handle({ url }) {
    const [, api, v, key = ""] = /^\/gatx\/([\w.]+)_([^/]+)\/(.*)$/.exec(url.pathname) ?? [];
    if (!api || !v) return undefined;
    const pairs = key.split("_").map((pair) => decodeURIComponent(pair).split(/-(.*)/s));
    const data = JSON.stringify(Object.fromEntries(pairs.filter(([name]) => name)));
    const answer = await answerCall({ api, v, data }, { cookies: {}, params: {} });
    const headers = { "access-control-allow-origin": "*" };
    if (!answer.ret[0]!.startsWith("SUCCESS")) return { status: 404, headers };
    const document = { success: true, result: { backup: true, ...answer.data } };
    return { type: "json", body: JSON.stringify(document), headers };
  },
};
