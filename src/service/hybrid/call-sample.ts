import type { Hybrid } from "../../platform/contracts/hybrid";
import { whenLoaded } from "../../shared/async/page-ready";
import { sendImage } from "../../shared/network/beacon";
import { statisticsLogHost } from "../../shared/settings/error-reporting";
import { operationNames } from "./operation-names";

const logKey = "/orvqhybrid.hybrid.callpercent";
const sampleRate = 0.02;
const delayAfterLoadMs = 10;

/** A sample of pages reports which operations it calls. */
export function sampleCalls(orvq: Hybrid) {
  if (Math.random() >= sampleRate) return;
  const { orvqapp, os } = orvq.env;
  const platform = `${orvqapp.name || "web"}_${os.name}`;
  orvq.ready(() => {
    for (const name of operationNames) {
      if (/^(callBreezel|regProxy)$/.test(name)) continue;
      orvq.regProxy(name, (args) => {
        const gokey = `api=${name.replace(/\./g, "_")}&platform=${platform}`;
        whenLoaded(() => setTimeout(report, delayAfterLoadMs, gokey));
        return args;
      });
    }
  });
}

function report(gokey: string) {
  const { tallyx } = window;
  if (tallyx?.record) tallyx.record(logKey, "EXP", gokey, "GET");
  else sendImage(`//${statisticsLogHost}${logKey}?${gokey}&t=${Date.now()}`);
}
