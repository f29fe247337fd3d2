// The server's configuration comes with the script, or from the gateway.
import { valueAt } from "../../shared/values/objects";
import type { Config, ConfigResponseData } from "../types";
import { requestGateway } from "./gateway";
import type { Library } from "./library";
import { collectedUa } from "./outside-scripts";
import { canUseShortLink } from "./share-code/short-link";

const requestTimeoutMs = 10_000;
/** The embedded configuration is cached for all visitors; one who comes with any of these gets their own. */
const personalKeys = ["shareurl", "gvlq_sk", "visa"];
const trafficLimit =
  /FAIL_BIZ_FLOW_LIMIT|FAIL_SYS_TRAFFIC_LIMIT|FAIL_SYS_FLOWLIMIT|FAIL_SYS_USER_VALIDATE|FAIL_LOCAL_ERROR_FANG_XUE_FENG/;

/** The embedded configuration, unless there is none or it won't do for this visit. */
export function embeddedConfig({ env, pageQuery }: Library) {
  const config = window.$cbmq_evoke_er_config?.data?.openAppConfigDTO;
  if (!config || personalKeys.some((key) => pageQuery.get(key))) return undefined;
  const lacksShortLink = env.isIOS && canUseShortLink(config) && !config.shortlinkUlkUrl;
  return lacksShortLink ? undefined : config;
}

export async function requestConfig(library: Library, { activity_id, star_id }: Config) {
  const preview = library.pageQuery.get("cbmq_preview");
  const extra = {
    ...(preview && { cbmq_preview: preview }),
    ...(library.isUaSafe && { wua: collectedUa(), cna: library.deviceId }),
  };
  const extraJsonParams = Object.keys(extra).length ? JSON.stringify(extra) : undefined;
  const data = await requestGateway<ConfigResponseData>({
    api: "gatx.vendaro.centriva.smb.get",
    type: "POST",
    timeout: requestTimeoutMs,
    data: {
      pageCode: "",
      ua: navigator.userAgent,
      params: JSON.stringify({ activity_id, star_id, url: location.href, v: "2", extraJsonParams }),
    },
  });
  return data?.openAppConfigDTO ?? {};
}

export const isTrafficLimit = (failure: unknown) => trafficLimit.test(String(valueAt(failure, "ret", 0)));
