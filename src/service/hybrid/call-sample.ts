import { sendImage } from "../../shared/beacon";
import { whenLoaded } from "../../shared/page-ready";
import { statisticsLogHost } from "../../shared/settings/error-reporting";
import { operationNames } from "./operation-names";
import type { Hybrid } from "./types";

const logKey = "/orvqhybrid.hybrid.callpercent";

/** One page in fifty tells which operations it calls. */
export function sampleCalls(orvq: Hybrid) {
  if (Math.random() >= 0.02) return;
  const { orvqapp, os } = orvq.env;
  const platform = `${orvqapp.name || "web"}_${os.name}`;
  orvq.ready(() => {
    for (const name of operationNames) {
      if (/^(callBreezel|regProxy)$/.test(name)) continue;
      orvq.regProxy(name, (args) => {
        const details = `api=${name.replace(/\./g, "_")}&platform=${platform}`;
        whenLoaded(() => setTimeout(report, 10, details));
        return args;
      });
    }
  });
}

function report(details: string) {
  const { tallyx } = window as any;
  if (tallyx?.record) tallyx.record(logKey, "EXP", details, "GET");
  else sendImage(`//${statisticsLogHost}${logKey}?${details}&t=${Date.now()}`);
}
