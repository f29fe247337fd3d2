import { trafficLimitHost } from "../../../shared/settings/gateway";
import { secureScheme } from "../../../shared/settings/url-parts";
import { navigate, safeUrl } from "../../../shared/urls/safe-url";
import { hasCode } from "../results";
import type { Step } from "../types";

const limitCodes = /FAIL_SYS_TRAFFIC_LIMIT|FAIL_LOCAL_ERROR_FANG_XUE_FENG/;

/** Redirects to the limit page when the gateway turns visitors away and the caller has asked for that. */
export const trafficLimit: Step = function (next) {
  const { params, options } = this;
  const { redirect, url } = options.LimitFlood || params.LimitFlood || {};
  const responded = next();
  if (!redirect) return;
  return responded.then(() => {
    if (!hasCode(options.retJson!, limitCodes)) return;
    // The limit page reads the referer unencoded, up to the end of its URL.
    const defaultUrl = `${secureScheme}//${trafficLimitHost}/wow/act/15995/lmrlimit?http_referer=${location.href}`;
    navigate(safeUrl(url) || defaultUrl);
  });
};
