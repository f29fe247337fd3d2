import { md5 } from "../../shared/md5";
import { gatewayAppKey, gatewayTestAppKey } from "../../shared/settings/gateway";
import { portSuffix } from "../../shared/settings/url-parts";
import { encodeText } from "../../shared/text-encoding";
import type { GatewayRequestOptions, Step } from "./types";

/** Gives a plain-web request its address, its form data and its signature. */
export const signAddress: Step = function (next) {
  const { params, options, build } = this;
  const override = options.hostSetting?.[location.hostname];
  for (const part of ["prefix", "subDomain", "mainDomain"] as const) {
    if (override?.[part]) options[part] = override[part];
  }
  if (options.H5Request === true) {
    const { prefix, subDomain, mainDomain, token = "", dangerouslySetProtocol: scheme } = options;
    const { data, ua, ext_querys } = params;
    const appKey = params.appKey || (subDomain === "waptest" ? gatewayTestAppKey : gatewayAppKey);
    const t = Date.now();
    const sign = md5(`${token}&${t}&${appKey}&${data}`.replace(/\r\n/g, "\n"));
    const own = { jsv: build.version, appKey, t, sign };
    const query: Record<string, unknown> = Object.assign({}, own, params, own);
    for (const key of ["data", "ua", "headers", "ext_headers", "ext_querys"]) delete query[key];
    const type = answerForm(options, params.valueType);
    options.querystring = Object.assign(query, ext_querys, { type });
    options.postdata = { data, ua };
    const host = [prefix, subDomain, mainDomain].filter(Boolean).join(".") + portSuffix;
    options.path = `${scheme ? `${scheme}:` : ""}//${host}/h5/${`${params.api}/${params.v}`.toLowerCase()}/`;
  }
  next();
};

/** Which form of answer the gateway is asked for; "original" keeps numbers and flags as they are. */
function answerForm(
  { getJSONP, getOriginalJSONP, useJsonpResultType }: GatewayRequestOptions,
  values?: string,
) {
  const isOriginal = values === "original" || (values !== "string" && !getJSONP);
  const form = (isOriginal ? "original" : "") + (getJSONP || getOriginalJSONP ? "jsonp" : "json");
  return useJsonpResultType && form === "originaljson" ? "" : form;
}

/** Query or form text; what is empty, zero or false is left out. */
export function toPairs(values: Record<string, unknown> = {}) {
  return Object.keys(values)
    .filter((key) => values[key])
    .map((key) => `${key}=${encodeText(values[key])}`)
    .join("&");
}
