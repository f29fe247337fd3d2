import { assetsHost } from "../../../src/shared/settings/cdn.ts";
import { trafficLimitHost } from "../../../src/shared/settings/gateway.ts";
import {
  riskReportHost,
  riskScriptsHost,
  verificationHost,
} from "../../../src/shared/settings/risk-control.ts";
import {
  file,
  json,
  jsonOf,
  type Marketplace,
  type Service,
  type ServiceRequest,
  script,
} from "../../server/api.ts";
import { Proofs } from "./proofs.ts";

const serve = (path: string) => () => file(path, import.meta.url);

/** Where the gateway sends visitors whom it takes for robots or turns away, and the risk service's scripts. */
export const service: Service = {
  routes: [
    { host: verificationHost, path: "/robot-check", handle: serve("./robot-check.html") },
    { host: verificationHost, path: "/robot-check/proof", method: "POST", handle: judgeDrag },
    { host: verificationHost, path: "/flood-check", handle: serve("./flood-check.html") },
    { host: trafficLimitHost, path: "/wow/act/15995/lmrlimit", handle: serve("./traffic-limit.html") },
    { host: riskScriptsHost, path: "/secdev/entry/index.js", handle: serve("./signer.js") },
    {
      host: assetsHost,
      path: "/secdev/wardelo_data/:release/index.js",
      handle: () => script("/* The client fingerprinting script. Pages only need it to arrive. */"),
    },
    { host: riskReportHost, path: "/*", handle: (request, { records }) => records.collect(request) },
  ],
};

/** A robot jumps to the slider's end; a hand takes several moves. */
const minMoves = 4;

function judgeDrag(request: ServiceRequest, marketplace: Marketplace) {
  const { moves } = jsonOf(request);
  const isHuman = typeof moves === "number" && moves >= minMoves;
  return isHuman ? json(marketplace.state(Proofs).issue()) : { status: 403 };
}
