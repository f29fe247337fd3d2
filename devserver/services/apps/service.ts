import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { asRecord } from "../../../src/shared/values/objects.ts";
import {
  json,
  jsonOf,
  type Marketplace,
  type Service,
  type ServiceRequest,
  script,
} from "../../server/api.ts";
import { callApi, errorResponse } from "../gateway/call-api.ts";
import { refusalOf } from "../gateway/refusals.ts";
import { isAppName } from "./apps.ts";
import { bundleApp, bundleHybridOperations, findBridgeCalls } from "./page-scripts.ts";

/** The simulated apps: the scripts that put their objects on a page, and what a real app does natively. */
export const service: Service = {
  async routes(marketplace) {
    const bridgeCallFiles = await findBridgeCalls(marketplace);
    return [
      {
        host: "*",
        path: "/-/container/:app",
        handle: async ({ params: { app } }, { localPort }) =>
          isAppName(app) ? script(await bundleApp(app, bridgeCallFiles, localPort)) : undefined,
      },
      {
        // Where the hybrid layer looks for an app's own operations. Here one script serves for all apps.
        host: assetsHost,
        path: "/hybrid/api/:release/platform/:file",
        handle: async ({ params }) =>
          params.file?.endsWith("-bridge.js") ? script(await bundleHybridOperations()) : undefined,
      },
      { host: "*", path: "/-/container/gateway/:api", method: "POST", handle: sendGatewayRequest },
      {
        host: "*",
        path: "/-/container/log/:call",
        method: "POST",
        handle: (request, { records }) => ({ ...records.collect(request), ...json({}) }),
      },
    ];
  },
};

/** An app's own connection to the gateway needs no token and no signature. */
async function sendGatewayRequest(request: ServiceRequest, marketplace: Marketplace) {
  const { api = "" } = request.params;
  const posted = jsonOf(request);
  const v = String(posted.v ?? "1.0");
  const query = asRecord(posted.query);
  const error = refusalOf(request, marketplace);
  if (error) return json(errorResponse(api, v, error));
  const data = typeof posted.data === "string" ? jsonOf({ body: posted.data }) : asRecord(posted.data);
  return json(await callApi(marketplace, { api, v, data, query, cookies: request.cookies }));
}
