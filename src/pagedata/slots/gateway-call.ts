import type { GatewayResponse } from "../../service/gateway/types";
import { config as configure, request } from "../../service/wrappers/component-gateway";
import { mallDomain } from "../../shared/settings/sites";
import { defaultGatewayOptions, defaultTimeout } from "./client-defaults";
import type { CallOptions } from "./io-service";
import { getQueryString } from "./page-helpers";

const failure = "Gatx接口调用失败";

if (getQueryString().includes("gatxPre")) {
  configure("prefix", "h5api");
  configure("subDomain", "wapa");
  configure("mainDomain", mallDomain);
}

/** Asks the gateway for slots; gives the map from slot id to answer. */
export function callGateway({ params = {}, version, url, ...options }: CallOptions): Promise<any> {
  const { dataSource, ...rest } = options;
  const byAddress = dataSource === "utcp" || dataSource === "srtv-lamp" ? url : undefined;
  const call = {
    ...rest,
    ...defaultGatewayOptions,
    data: completeParams(params),
    timeout: options.timeout || defaultTimeout,
    dataType: options.dataType,
    api: options.api || byAddress || defaultGatewayOptions.api,
    v: version || defaultGatewayOptions.v,
  };
  return new Promise((resolve, reject) => {
    const received = ({ ret, retType, data }: GatewayResponse) => {
      const type = retType ?? (String(ret).includes("SUCCESS") ? 0 : undefined);
      if (Array.isArray(ret) && ret.length && type !== 0) reject(new Error(failure));
      else resolve(data?.resultValue);
    };
    const failed = (answer?: GatewayResponse) => reject(new Error(answer?.ret?.[0] ?? failure));
    request(call, received, failed);
  });
}

/** Older services read one name of a value, newer ones another. */
function completeParams(given: Record<string, any>) {
  const params = { ...given };
  if (params.appId) params.resId = params.appId;
  else params.appId = params.resId;
  if (Array.isArray(params.backupParams)) params.backupParams = params.backupParams.join(",");
  if (params.pvuuid) params.__pvuuid = params.pvuuid;
  else if (params.__pvuuid) params.pvuuid = params.__pvuuid;
  if (params.pvuuid) params._pvuuid = params.pvuuid;
  return params;
}
