import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { file, type Service } from "../../server/api.ts";

export const service: Service = {
  routes: [{ host: assetsHost, path: "/behavior-js/*", handle: () => file("./sdk.js", import.meta.url) }],
};
