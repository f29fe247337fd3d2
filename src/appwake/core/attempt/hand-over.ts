// The two ways to tell an app something that can't be opened yet.
import { readCookie } from "../../../shared/cookies";
import { asRecord } from "../../../shared/values/objects";
import { copyText } from "../../common/copy-text";
import { reporting, sdkErrorPixel } from "../../common/errors";
import { sdkRecord } from "../../common/records";
import type { Config, EvokeContext } from "../../types";
import { requestGateway } from "../gateway";
import type { Library } from "../library";

const reportTimeoutMs = 10_000;

export function copyForApp(text: string, subject: EvokeContext | Config) {
  copyText(text, (remove) => reporting("clipboard_removeChild", remove)).then(
    (isCopied) => sdkRecord(isCopied ? "dpsSuc" : "dpsFail", subject),
    (error) => sdkErrorPixel("clipboard_err", error),
  );
}

export function reportDevice({ battery }: Library, context: EvokeContext) {
  if (!window.lib?.gatx) return;
  const recordFailure = () => sdkRecord("fingerPrintReportFail", context);
  const deviceInfo = reporting("getFingerprint", () =>
    JSON.stringify({
      width: screen.width,
      height: screen.height,
      colorDepth: screen.colorDepth,
      devicePixelRatio,
      networkType: asRecord(asRecord(navigator).connection).effectiveType || "unknown",
      ua: navigator.userAgent,
      timestamp: Date.now(),
      pageUrl: context.finalTargetUrl || location.href,
      cna: readCookie("cna") ?? null,
      BatteryLevel: battery ? `${Math.round(battery.level * 100)}%` : "",
      language: navigator.language,
    }),
  );
  if (!deviceInfo) return recordFailure();
  requestGateway({
    api: "gatx.vendaro.afc.ddl.report",
    type: "get",
    timeout: reportTimeoutMs,
    data: { deviceInfo },
  }).then(() => sdkRecord("fingerPrintReportSuc", context), recordFailure);
}
