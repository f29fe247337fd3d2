/*
 * Answers the gateway calls that configure the wake-up library, report a device and generate a
 * share code. Each handler checks its parameters, throws a `GatewayError` with the gateway's code
 * and message if one is wrong, and keeps what it accepted in the marketplace's state, where it can
 * be looked up later.
 */
import { randomBytes } from "node:crypto";
import { asString, isObject } from "../../../src/shared/values/objects.ts";
import { parseJson } from "../../../src/shared/values/parse-json.ts";
import { type ApiRequest, type GatewayApi, GatewayError, requiredString } from "../gateway/api.ts";
import { Stars } from "./stars.ts";

export const configApi = "gatx.vendaro.centriva.smb.get";

/** What the configuration was requested with, by the library or by the host for its script. */
export class ConfigRequests extends Array<Record<string, unknown>> {}
/** A freshly installed app would look itself up among these. */
export class DeviceReports extends Array<Record<string, unknown>> {}
/** What each code that was given out stands for. */
export class ShareCodes extends Map<string, { targetUrl: string; sourceType: string; vcodeBizId: string }> {}

const illegal = (name: string) => new GatewayError(`FAIL_BIZ_PARAM_ILLEGAL::参数错误 ${name}`);

/**
 * For parameters that hold JSON in a string. Text that doesn't parse to an object is refused by
 * the parameter's name.
 */
function requiredJson(request: ApiRequest, name: string) {
  const value = parseJson(requiredString(request, name));
  if (!isObject(value)) throw illegal(name);
  return value;
}

export const gatewayApis: GatewayApi[] = [
  {
    name: configApi,
    handle(request, marketplace) {
      requiredString(request, "ua");
      const params = requiredJson(request, "params");
      // The version is compared as a string, so a number 2 in the JSON is refused.
      if (params.v !== "2" || !params.url) throw illegal("params");
      // Recorded before the star is looked up, so a request for an unknown `star_id` is kept as
      // well.
      marketplace.state(ConfigRequests).push(params);
      const star = marketplace.state(Stars).get(asString(params.star_id));
      if (!star) throw new GatewayError("FAIL_BIZ_STAR_NOT_FOUND::没有这个配置");
      return { config: "-1", serverParams: {}, openAppConfigDTO: star.config };
    },
  },
  {
    name: "gatx.vendaro.afc.ddl.report",
    handle(request, marketplace) {
      const device = requiredJson(request, "deviceInfo");
      // Tests for truthy values: a width of 0 or an empty `pageUrl` counts as missing.
      if (!["width", "height", "ua", "pageUrl"].every((key) => device[key])) throw illegal("deviceInfo");
      marketplace.state(DeviceReports).push(device);
      return {};
    },
  },
  {
    name: "gatx.vendaro.growth.sharvok.generate",
    handle(request, marketplace) {
      const targetUrl = requiredString(request, "targetUrl");
      const sourceType = requiredString(request, "sourceType");
      const vcodeBizId = asString(requiredJson(request, "extra").vcodeBizId);
      if (!URL.canParse(targetUrl)) throw illegal("targetUrl");
      if (!["item", "shop", "other"].includes(sourceType)) throw illegal("sourceType");
      if (!["vndq_wxshare_2021", "cbmq_manual_fail"].includes(vcodeBizId)) throw illegal("vcodeBizId");
      const result = `￥${randomBytes(6).toString("hex")}￥ 复制这段话，打开Vendaro直达`;
      // The key is the whole text with the sentence after the code, not just the 12 hex digits
      // between the signs.
      marketplace.state(ShareCodes).set(result, { targetUrl, sourceType, vcodeBizId });
      return { result };
    },
  },
];
