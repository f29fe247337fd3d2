/*
 * Connects the gateway to the bridges of two apps, so that a page can call an API without signing
 * the request itself. Both go through `callGateway`, but they report failure differently: `send`
 * throws, while `gatx` resolves to an error object if the call rejects.
 */
import { readCookie } from "../../../src/shared/cookies.ts";
import { signIn } from "../account/app-sign-in.ts";
import { callGateway, isSuccess } from "../apps/page/app-server.ts";
import { type BridgeCalls, bridgeFailure } from "../apps/page/bridge-calls.ts";

export const bridgeCalls: BridgeCalls = {
  app: { "GatxBZQPlugin.send": send },
  paymentApp: {
    gatx: ({ apiName: api, apiVersion: v, data }) =>
      callGateway({ api, v, data }).catch(() => ({ error: "12", errorMessage: "网络不给力" })),
    // Gives only the part before "_", which is the part that signatures use; without the cookie it
    // is undefined.
    getGatxToken: () => ({ token: readCookie("_m_h5_tk")?.split("_")[0] }),
  },
};

async function send(params: Record<string, unknown>): Promise<unknown> {
  const { api, v, param: data, ext_querys: query, sessionOption } = params;
  const response = await callGateway({ api, v, data, query }).catch((error: Error) => {
    throw bridgeFailure("HY_FAILED", error.message);
  });
  if (isSuccess(response)) return response;
  const maySignIn =
    sessionOption === "AutoLoginAndManualLogin" && response.ret[0].includes("SESSION_EXPIRED");
  // The retry carries another `sessionOption`, so a second expired session is thrown instead of
  // asking for a sign-in again. This is what ends the recursion.
  if (maySignIn && (await signIn())) return send({ ...params, sessionOption: "AutoLoginOnly" });
  throw response;
}
