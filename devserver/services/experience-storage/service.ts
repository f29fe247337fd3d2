import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { storageFramePath } from "../../../src/shared/settings/experience-sdk.ts";
import { file, type Service } from "../../server/api.ts";

/** What the experience SDK gets from the CDN: its storage frame, and a fake of the analysis plugin. */
export const service: Service = {
  routes: [
    { host: assetsHost, path: storageFramePath, handle: () => file("./frame.html", import.meta.url) },
    {
      host: assetsHost,
      path: "/vuz/tracker-plugin-adata/:version/load.js",
      handle: () => file("./analysis-plugin.js", import.meta.url),
    },
  ],
};
