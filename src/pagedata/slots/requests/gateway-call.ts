import type { UnknownRecord } from "../../../shared/values/objects";
import { defaultGatewayOptions, defaultTimeoutMs } from "../client-defaults";
import { hasOwnApi } from "../slot-services";
import { requestResultValue } from "./component-gateway";

/** Further members are options of the gateway client. */
export interface GatewayOptions {
  params?: UnknownRecord;
  /** Milliseconds. */
  timeout?: number;
  dataType?: string;
  api?: string;
  version?: string;
  dataSource?: string;
  /** The API, for sources that are reached only through the gateway. */
  url?: string;
  jsonpScriptCORS?: boolean;
  [option: string]: unknown;
}

/** Requests slots from the gateway; resolves to its map from slot id to response. */
export function callGateway({ params = {}, version, url, dataSource, ...options }: GatewayOptions) {
  const sourceApi = hasOwnApi(dataSource) ? url : undefined;
  return requestResultValue({
    ...options,
    ...defaultGatewayOptions,
    data: completeParams(params),
    timeout: options.timeout || defaultTimeoutMs,
    dataType: options.dataType,
    api: options.api || sourceApi || defaultGatewayOptions.api,
    v: version || defaultGatewayOptions.v,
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
