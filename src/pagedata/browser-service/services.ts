// What the plugins ask of other services, and of the server that runs them.

import { homeRegionId } from "../../shared/regions";
import { parseQuery } from "../../shared/urls/query";
import { asRecord, type UnknownRecord } from "../../shared/values/objects";
import { encodeText } from "../../shared/values/text-encoding";
import { toDraft } from "./draft";
import type { Context } from "./types";

/** The services' names for what is known of the visitor, where they differ from the context's. */
const renamedFields = {
  deviceModel: "rt_os_id",
  deviceManufacturer: "rt_device_name",
  deviceOS: "rt_os_name",
  deviceOSVersion: "rt_os_version",
  appPlatform: "rt_app",
  appChannel: "rt_app_src",
};
const plainFields = "usernick userId coinveraId utdid ttid userAgent ip longitude latitude appVersion cookie";

/** Asks the service for experiments and rules about this visitor. */
export function askCube(context: Context, params: UnknownRecord) {
  const visitor: UnknownRecord = {};
  for (const name of plainFields.split(" ")) visitor[name] = context[name] ?? "";
  for (const [name, field] of Object.entries(renamedFields)) visitor[name] = context[field] ?? "";
  return context.getResFromDataSource({ __data_source: "cube", __data_param: { ...visitor, ...params } });
}

interface RemoteCall {
  __interface: string;
  __method: string;
  __version?: string;
  __argTypes: string[];
  __args: unknown[];
  appId?: string;
}

/** Calls a method of one of the group's internal services. */
export function callService(context: Context, call: RemoteCall) {
  const params = { __version: "1.0.0", ...call };
  return context.getResFromDataSource({ __data_url: "", __data_source: "rpvq", __data_param: params });
}

/** The target's URL with the page's own query; the target's values win, and stay in the context. */
function mergeQuery(target: string, { query }: Context) {
  const [path, targetQuery = ""] = target.split("?");
  const pairs = Object.entries(Object.assign(query, parseQuery(targetQuery)));
  const search = pairs.map(([name, value]) => `${encodeText(name)}=${encodeText(value)}`).join("&");
  return `${path}${search && `?${search}`}`;
}

/** The draft of another page, to be shown in place of this one. */
export async function redirect(target: unknown, context: Context) {
  const isbackup = !!context.regionID && context.regionID !== homeRegionId;
  const info = await context.rewrite?.(mergeQuery(String(target), context), { isbackup, redirectPage: true });
  return info ? toDraft(info) : undefined;
}

/** Writes to the console when the page's query has `debug`. */
export function debugLog({ query }: Context, ...values: unknown[]) {
  if (query.debug) console.log(...values);
}

/** The entries of a map from id to rule that are switched on. */
export function enabledRules(rules: unknown) {
  const entries = Object.entries(asRecord(rules)).map(([id, rule]) => [id, asRecord(rule)] as const);
  return new Map(entries.filter(([, rule]) => rule.enable));
}
