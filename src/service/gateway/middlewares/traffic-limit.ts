import { trafficLimitHost } from "../../../shared/settings/gateway";
import { secureScheme } from "../../../shared/settings/url-parts";
import type { Step } from "../types";

/** Leaves for the limit page when the gateway turns visitors away and the caller has asked for that page. */
export const trafficLimit: Step = function (next) {
  const { params, options } = this;
  const { redirect, url } = options.LimitFlood || params.LimitFlood || {};
  const passed = next();
  if (!redirect) return;
  return passed.then(() => {
    if (!/FAIL_SYS_TRAFFIC_LIMIT|FAIL_LOCAL_ERROR_FANG_XUE_FENG/.test(String(options.retJson!.ret))) return;
    // The limit page reads the referer as it stands, up to the end of its address.
    location.href =
      url || `${secureScheme}//${trafficLimitHost}/wow/act/15995/lmrlimit?http_referer=${location.href}`;
  });
};
