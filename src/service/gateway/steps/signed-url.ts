import { gatewayAppKey, gatewayTestAppKey } from "../../../shared/settings/gateway";
import { portSuffix } from "../../../shared/settings/url-parts";
import { md5 } from "../../../shared/values/md5";
import { encodeText } from "../../../shared/values/text-encoding";
import type { ClientStep, GatewayRequestOptions } from "../types";

/** Gives an H5 request its URL, its form data and its signature. */
export const buildSignedUrl: ClientStep = function (next) {
  const { params, options, client } = this;
  const override = options.hostSetting?.[location.hostname];
  for (const part of ["prefix", "subDomain", "mainDomain"] as const) {
    if (override?.[part]) options[part] = override[part];
  }
  if (options.H5Request === true) {
    // The payment app has taken it as an object, and may have been left since.
    if (typeof params.data === "object") params.data = JSON.stringify(params.data);
    const { prefix, subDomain, mainDomain, token = "", dangerouslySetProtocol: scheme } = options;
    const { data, ua, ext_querys } = params;
    const appKey = params.appKey || (subDomain === "waptest" ? gatewayTestAppKey : gatewayAppKey);
    const t = Date.now();
    // The gateway checks the signature with CRLF read as LF.
    const sign = md5(`${token}&${t}&${appKey}&${data}`.replace(/\r\n/g, "\n"));
    const signature = { jsv: client.build.version, appKey, t, sign };
    // Twice: its keys come first, and no parameter overrides them.
    const query: Record<string, unknown> = Object.assign({}, signature, params, signature);
    for (const key of ["data", "ua", "headers", "ext_headers", "ext_querys"]) delete query[key];
    const type = responseFormat(options, params.valueType);
    options.querystring = Object.assign(query, ext_querys, { type });
    options.postdata = { data, ua };
    const host = [prefix, subDomain, mainDomain].filter(Boolean).join(".") + portSuffix;
    options.path = `${scheme ? `${scheme}:` : ""}//${host}/h5/${`${params.api}/${params.v}`.toLowerCase()}/`;
  }
  next();
};

/** The format that the gateway is asked for; "original" keeps numbers and booleans from becoming strings. */
function responseFormat(
  { getJSONP, getOriginalJSONP, useJsonpResultType }: GatewayRequestOptions,
  valueType?: string,
) {
  const isOriginal = valueType === "original" || (valueType !== "string" && !getJSONP);
  const format = (isOriginal ? "original" : "") + (getJSONP || getOriginalJSONP ? "jsonp" : "json");
  return useJsonpResultType && format === "originaljson" ? "" : format;
}

/** A query string or form body; values that are empty, zero or false are left out. */
export function serializeQuery(values: Record<string, unknown> = {}) {
  return Object.keys(values)
    .filter((key) => values[key])
    .map((key) => `${key}=${encodeText(values[key])}`)
    .join("&");
}
