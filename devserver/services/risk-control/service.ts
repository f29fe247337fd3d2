/*
 * Serves the pages and scripts of the risk service on their own hosts, and passes whatever is
 * reported to it on to the server's records. The pages and the signer are files next to this
 * module.
 */
import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { trafficLimitHost } from "../../../src/shared/settings/gateway.ts";
import {
  riskReportHost,
  riskScriptsHost,
  verificationHost,
} from "../../../src/shared/settings/risk-control.ts";
import { file, type Service, script } from "../../server/api.ts";

/**
 * Resolves the path against this module, so the server's working directory doesn't matter.
 */
const serve = (path: string) => () => file(path, import.meta.url);

/** Where the gateway sends visitors who ask too often or whom it turns away, and the risk service's scripts. */
export const service: Service = {
  routes: [
    { host: verificationHost, path: "/flood-check", handle: serve("./flood-check.html") },
    { host: trafficLimitHost, path: "/wow/act/15995/lmrlimit", handle: serve("./traffic-limit.html") },
    { host: riskScriptsHost, path: "/secdev/entry/index.js", handle: serve("./signer.js") },
    {
      host: assetsHost,
      path: "/secdev/wardelo_data/:release/index.js",
      // The release in the path is ignored, so each one gets the same script.
      handle: () => script("/* The client fingerprinting script. Pages only need it to arrive. */"),
    },
    { host: riskReportHost, path: "/*", handle: (request, { records }) => records.collect(request) },
  ],
};
