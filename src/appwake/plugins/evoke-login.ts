import { signInPageHosts } from "../../shared/settings/app-wake";
import { asArray } from "../../shared/values/objects";
import { reporting, sdkErrorPixel } from "../common/errors";
import { queryOf } from "../common/raw-query";
import { sdkSend } from "../common/records";
import { globalConfig } from "../common/shared-values";
import type { PluginHost } from "../types";

const robotCheckPath = "_____qzd_____";

/** On a sign-in page the app opens where the visitor is heading, or not at all. */
export function evokeLogin(cbmq: PluginHost) {
  if (!signInPageHosts.includes(location.host)) return;
  cbmq.on("precheck", (config) => {
    const targetUrl = getFinalTargetUrl(asArray(config.extra?.loginAllowlist));
    if (targetUrl) config.autoTargetUrl = targetUrl;
    else globalConfig().set({ block: true });
  });
}

function getFinalTargetUrl(allowlist: unknown[]) {
  try {
    const url = decodeURIComponent(queryOf(location.href).get("redirectURL") ?? "");
    return window === top && isUrlValid(url, allowlist) && !url.includes(robotCheckPath) ? url : "";
  } catch (error) {
    sdkErrorPixel("getFinalTargetUrl", error);
    sdkSend("loginPageGenFinalTargetUrl", { msg: error });
    return "";
  }
}

/** One broken pattern spoils the whole list. */
function isUrlValid(url: string, allowlist: unknown[]) {
  const patterns = reporting("isUrlValid", () =>
    allowlist.filter(Boolean).map((pattern) => new RegExp(String(pattern))),
  );
  return !!url && !!patterns?.some((pattern) => pattern.test(url));
}
