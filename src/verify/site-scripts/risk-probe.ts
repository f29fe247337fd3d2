import { cookieText, readCookie } from "../../shared/cookies";
import { element } from "../../shared/markup";
import { withoutSecrets } from "../../shared/reporting/credential-removal";
import { riskReportHost } from "../../shared/settings/risk-control";
import { riskProbeExclusions } from "../../shared/settings/verification";
import { encodeText } from "../../shared/values/text-encoding";
import { errorMessage, sendLog } from "../log-beacon";
import { urlContains } from "../page-url";

const failureCode = 12;

/** Shows the device to the assistance service. Its response, a script, sets a cookie that holds back the next. */
export function sendRiskProbe() {
  const random = String(Math.random()).replace("0.", "");
  try {
    if (riskProbeExclusions.some(urlContains) || cookieText().includes("xlly")) return;
    const fields = [
      "ext=51",
      `data=jm_${readCookie("cna") ?? null}`,
      `random=${random}`,
      `href=${encodeText(withoutSecrets(location.href))}`,
      `protocol=${location.protocol}`,
    ];
    document.head.append(
      element("script", { src: `//${riskReportHost}/rp?${fields.join("&")}`, charset: "UTF-8" }),
    );
  } catch (error) {
    sendLog("spl", failureCode, `${errorMessage(error)}random=${random}`);
  }
}
