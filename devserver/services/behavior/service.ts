/*
 * Serves the neighbouring `sdk.js` for whatever path is asked under `/behavior-js/`, with a header
 * that admits any origin.
 */
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { file, type Service } from "../../server/api.ts";

const headers = { "access-control-allow-origin": "*" };

export const service: Service = {
  routes: [
    {
      host: assetsHost,
      path: "/behavior-js/*",
      handle: () => file("./sdk.js", import.meta.url, { headers }),
    },
  ],
};
