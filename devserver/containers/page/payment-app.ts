/*
 * Puts the payment app's bridge on the page, unless one is there; `call` picks a handler from
 * `calls` by name.
 */
import type { CoinveraBridge } from "../../../src/platform/hosts/coinvera";
import { readCookie } from "../../../src/shared/cookies";
import { askGateway } from "./ask-server";
import { startContainer } from "./start";

const calls: Record<string, (params: any) => unknown> = {
  gatx: ({ apiName: api, apiVersion: v, data }) =>
    askGateway({ api, v, data }).catch(() => ({ error: "12", errorMessage: "网络不给力" })),
  // A cookie "abc_123" gives the token "abc"; without the cookie the token is undefined.
  getGatxToken: () => ({ token: readCookie("_m_h5_tk")?.split("_")[0] }),
};

const bridge: CoinveraBridge = {
  startupParams: {},
  async call(name, params, answered) {
    answered(calls[name] ? await calls[name](params) : { error: "1", errorMessage: `no call ${name}` });
  },
};

startContainer("payment-app", () => {
  window.CoinveraJSBridge ??= bridge;
});
