import type { Tessel } from "../../../platform/tessel/page-framework";
import { INIT } from "../../../platform/tessel/status";
import { attempt, guarded } from "../../../shared/guarded";
import { asRecord } from "../../../shared/values/objects";
import { warnAgainstPasting } from "../common/console-warning";
import { type ErrorLogRecord, sendFaultline } from "./error-log";
import { isEarlyFramework, mallNamespace } from "./namespace";
import { startQualityMonitor } from "./quality-monitor";
import { sampleInspection, samplePageView } from "./samples";

const deviceModules = ["mui/globalmodule/global-mod-pc", "mui/globalmodule/global-mod-m"];
const maxDeviceWidthPx = 640;

export function declareGlobalModule(framework: Tessel) {
  framework.add("mui/globalmodule/global-mod", start, { requires: ["dom", "event", "cookie"] });
}

function start(framework: Tessel) {
  asRecord(window.VNDQ).Global ||= {};
  if (isEarlyFramework(framework)) return;
  const { Global, globalToolFn: toolkit } = mallNamespace();
  // The registry names both; the page has chosen one by carrying its file.
  const deviceModule = deviceModules.find((id) => (framework.Env.mods[id]?.status ?? INIT) > INIT);
  if (deviceModule) framework.use(deviceModule);
  Object.assign(Global, { sendFaultline: (entry?: ErrorLogRecord) => sendFaultline(framework, entry) });

  attempt(() => fixDeviceWidth(framework));
  guarded(startQualityMonitor, undefined);
  toolkit.smartLazy(() => {
    sampleInspection(framework, toolkit);
    samplePageView(framework);
    framework.use("ua", (_, { ie }: Tessel["UA"]) => warnAgainstPasting(!ie));
  });
}

/** In the phone apps the cookie `_med` can name a width that no phone has. */
function fixDeviceWidth({ Cookie }: Tessel) {
  const { userAgent } = navigator;
  if (!/orvqapp\(/i.test(userAgent) || userAgent.includes("-PD/")) return;
  const metrics = Cookie.get("_med") || "";
  const [, width] = /^[^&:]*:([^&:]*)/.exec(metrics) || [];
  const [, rest = ""] = /dh(.*)/.exec(metrics) || [];
  if (Number(width) > maxDeviceWidthPx) Cookie.set("_med", `dw:320&dh${rest}`);
}
