import type { GatewayResponse, WrapperResponse } from "../../service/api";
import { config as configure, request } from "../../service/wrappers/component-gateway";
import { type UnknownRecord, valueAt } from "../../shared/objects";
import { mallDomain } from "../../shared/settings/sites";
import { defaultGatewayOptions, defaultTimeoutMs } from "./client-defaults";
import type { IOOptions } from "./io-service";
import { getQueryString } from "./page-helpers";

const failureMessage = "Gatx接口调用失败";
const successType = 0;

/** "gatxPre" in the page's query sends all gateway requests to the pre-release environment. */
export function usePreReleaseGatewayIfAsked() {
  if (!getQueryString().includes("gatxPre")) return;
  configure("prefix", "h5api");
  configure("subDomain", "wapa");
  configure("mainDomain", mallDomain);
}

/** Requests slots from the gateway; resolves to its map from slot id to response. */
export function callGateway({ params = {}, version, url, dataSource, ...options }: IOOptions) {
  // These two sources name their API in `url`.
  const sourceApi = dataSource === "utcp" || dataSource === "srtv-lamp" ? url : undefined;
  const gatewayParams = {
    ...options,
    ...defaultGatewayOptions,
    data: completeParams(params),
    timeout: options.timeout || defaultTimeoutMs,
    dataType: options.dataType,
    api: options.api || sourceApi || defaultGatewayOptions.api,
    v: version || defaultGatewayOptions.v,
  };
  return new Promise<unknown>((resolve, reject) => {
    const onSuccess = ({ ret, retType, data }: WrapperResponse) => {
      const isSuccess = (retType ?? (String(ret).includes("SUCCESS") && successType)) === successType;
      if (Array.isArray(ret) && ret.length && !isSuccess) reject(new Error(failureMessage));
      else resolve(valueAt(data, "resultValue"));
    };
    const onFailure = (failure?: GatewayResponse) => reject(new Error(failure?.ret?.[0] ?? failureMessage));
    request(gatewayParams, onSuccess, onFailure);
  });
}

/** Older services read a value under one name, newer ones under another. */
function completeParams(given: UnknownRecord) {
  const params = { ...given };
  if (params.appId) params.resId = params.appId;
  else params.appId = params.resId;
  if (Array.isArray(params.backupParams)) params.backupParams = params.backupParams.join(",");
  if (params.pvuuid) params.__pvuuid = params.pvuuid;
  else if (params.__pvuuid) params.pvuuid = params.__pvuuid;
  if (params.pvuuid) params._pvuuid = params.pvuuid;
  return params;
}
