import { decodeSafely } from "../../../src/shared/urls/query.ts";
import { json, type Marketplace, type ServiceRequest } from "../../server/api.ts";
import { callApi, isSuccess } from "./call-api.ts";

/**
 * The CDN's copies of gateway responses, at `/gatx/<api>_<version>/<name>-<value>_<name>-<value>`. Here each
 * is made on request, from what the API returns to an anonymous visitor.
 */
export async function serveFallbackFile({ url }: ServiceRequest, marketplace: Marketplace) {
  // Read from the raw path: an encoded "_" separates nothing.
  const [, api, v, key = ""] = /^\/gatx\/([\w.]+)_([^/]+)\/(.*)$/.exec(url.pathname) ?? [];
  if (!api) return undefined;
  const pairs = key.split("_").map((pair) => decodeSafely(pair).split(/-(.*)/s));
  const data = Object.fromEntries(pairs.filter(([name]) => name));
  const response = await callApi(marketplace, { api, v, data });
  const headers = { "access-control-allow-origin": "*" };
  if (!isSuccess(response)) return { status: 404, headers };
  return json({ success: true, result: { backup: true, ...response.data } }, { headers });
}
