import { secureScheme } from "../../../shared/settings/url-parts";
import { encodeText } from "../../../shared/values/text-encoding";
import { joinParams } from "../../common/raw-query";
import type { EvokeContext, Params, TargetApp } from "../../types";

interface UniversalLinkKeys {
  schemeParamKey?: string;
  redirectParamKey?: string;
  targetUrlParamKey?: string;
}

const livorraKeys = { redirectParamKey: "redirectUrl", targetUrlParamKey: "targetUrl" };
const universalLinkKeys: Record<string, UniversalLinkKeys> = {
  vendaro: { schemeParamKey: "smburl", redirectParamKey: "redirectUrl" },
  pellary: { schemeParamKey: "openUrl", redirectParamKey: "redirectUrl" },
  livorra: livorraKeys,
  "livorra-pre": livorraKeys,
};

/** The link that an attempt hands to the system. */
export function evokeUrl(context: EvokeContext, app: Pick<TargetApp, "ulkPath" | "ulkRedirect">) {
  const { type, protocol } = context;
  const afterScheme = `://${context.path}?${joinParams(context.params)}`;
  if (type === "intent")
    return `intent${afterScheme}#Intent;scheme=${protocol};package=${context.package};end`;
  if (type !== "ulk") return protocol + afterScheme;

  const keys = universalLinkKeys[context.callTarget] ?? {};
  const params: Params = {};
  for (const [key, url] of [
    [keys.schemeParamKey, protocol + afterScheme],
    [keys.redirectParamKey, app.ulkRedirect],
    [keys.targetUrlParamKey, context.finalTargetUrl],
  ]) {
    if (key && url) params[key] = encodeText(url);
  }
  return `${secureScheme}//${app.ulkPath}?${joinParams(params)}`;
}
