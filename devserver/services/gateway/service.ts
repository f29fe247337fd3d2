import { gatewayFallbackHost } from "../../../src/shared/settings/gateway.ts";
import type { Service } from "../../server/api.ts";
import { apisOf } from "./call-api.ts";
import { serveFallbackFile } from "./fallback-files.ts";
import { serveWebRequest } from "./web-request.ts";

/** The API gateway. The APIs behind it are the `gatewayApis` of all services. */
export const service: Service = {
  routes(marketplace) {
    // Two APIs of one name fail here, at start.
    apisOf(marketplace);
    return [
      // On every host: pages compose the gateway's name from their own.
      { host: "*", path: "/h5/:api/:v/", handle: serveWebRequest },
      { host: gatewayFallbackHost, path: "/gatx/:apiAndVersion/*", handle: serveFallbackFile },
    ];
  },
  gatewayApis: [{ name: "gatx.common.getTimestamp", handle: () => ({ t: String(Date.now()) }) }],
};
