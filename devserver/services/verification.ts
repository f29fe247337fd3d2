import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { root } from "../../build/paths.ts";
import { trafficLimitHost } from "../../src/shared/settings/gateway.ts";
import { riskReportHost, riskScriptsHost, verificationHost } from "../../src/shared/settings/risk-control.ts";
import { giveProof } from "../gateway/proof.ts";
import type { Service } from "../service.ts";

const files: Record<string, string> = {
  [`${verificationHost}/robot-check`]: "robot-check.html",
  [`${verificationHost}/flood-check`]: "flood-check.html",
  [`${trafficLimitHost}/wow/act/15995/lmrlimit`]: "traffic-limit.html",
  [`${riskScriptsHost}/secdev/entry/index.js`]: "signer.js",
};

/** Where the gateway sends visitors whom it takes for programs or turns away, and the risk service's script. */
export const service: Service = {
  hosts: [verificationHost, riskScriptsHost, riskReportHost, trafficLimitHost],
  async handle(call, { records }) {
    const { host, pathname } = call.url;
    if (host === riskReportHost) return records.take(call);
    if (host === verificationHost && pathname === "/robot-check/proof") {
      // A program would jump to the end; a hand takes its way.
      const isHand = JSON.parse(call.body).moves > 3;
      return isHand ? { type: "json", body: JSON.stringify(giveProof()) } : { status: 403 };
    }
    const file = files[host + pathname];
    if (!file) return undefined;
    return {
      type: file.split(".")[1],
      body: await readFile(join(root, "devserver", "gateway", "pages", file), "utf8"),
    };
  },
};
