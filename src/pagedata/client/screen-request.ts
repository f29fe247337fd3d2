import type { GatewayRequestParams } from "../../service/api";
import type { UnknownRecord } from "../../shared/values/objects";
import { backupParamsOf } from "../fallback/older-page-fallback";
import { fedataConfig } from "../page-config";
import { pageDataApi } from "../page-data-service";
import type { PageCtx } from "./types";

const gatewayTimeoutMs = 3000;

/** The visitor has asked for the service's grey release, which no prefetch knows. */
export const wantsGray = ({ pageUrlParams }: PageCtx) => pageUrlParams.zvh_gray === "true";

/** The fields of the request for screen number `sequence`. */
export function requestData(ctx: PageCtx, sequence: number, extra?: UnknownRecord): UnknownRecord {
  const { customUserId, changeCount } = ctx.pageUrlParams;
  const { pvuuid, fri, schemaVersion, _oneId, orvqdeviceid, excludes, device, geolocationInfo } = ctx;
  const optional = {
    pvuuid,
    fri,
    customUserId,
    extParam: changeCount ? `changeCount:${changeCount}` : ctx.extParam,
    schemaVersion,
    _oneId,
    orvqdeviceid,
    sequence: sequence > 1 && sequence,
    excludes,
    device,
  };
  const data: UnknownRecord = { url: ctx.pageUrl, cookie: ctx.cookie || {} };
  for (const [name, value] of Object.entries(optional)) if (value) data[name] = value;
  data.backupParams = backupParamsOf(data);
  if (geolocationInfo?.coords) {
    const { latitude, longitude, accuracy } = geolocationInfo.coords;
    data.lbs = { latitude, longitude, accuracy, address: geolocationInfo.address };
  }
  return { ...data, ...extra };
}

export function gatewayRequest(ctx: PageCtx, data: UnknownRecord): GatewayRequestParams {
  const { api, dataType } = fedataConfig().gatx ?? {};
  return {
    api: api || pageDataApi,
    v: "1.0",
    data,
    timeout: gatewayTimeoutMs,
    dataType: dataType || "jsonp",
    jsonpIncPrefix: "jumbrel",
    ecode: 0,
    ...(wantsGray(ctx) && { zvh_gray: true }),
  };
}
