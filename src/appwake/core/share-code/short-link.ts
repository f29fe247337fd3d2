import { attempt } from "../../../shared/guarded";
import { isTrue } from "../../../shared/values/flags";
import { parseSettings } from "../../common/errors";
import type { OpenAppConfig } from "../../types";

/** May this browser use the short universal link, which is made for one visit? */
export const canUseShortLink = ({ targetApp, extra }: OpenAppConfig) =>
  targetApp?.name === "vendaro" &&
  !!attempt(() => {
    const { enabled, shortLinkUlkEnabled, uaRegexAllowlist } = parseSettings(extra?.shortlinkUlkConfig);
    return isTrue(enabled) && isTrue(shortLinkUlkEnabled) && allowsUserAgent(uaRegexAllowlist);
  });

function allowsUserAgent(allowlist: unknown) {
  if (!Array.isArray(allowlist)) return !allowlist;
  return !allowlist.length || allowlist.some((pattern) => new RegExp(pattern).test(navigator.userAgent));
}
