import { attempt } from "../../shared/guarded";
import { homeRegionId, regionIdIn } from "../../shared/regions";
import { commaList } from "../../shared/values/flags";
import { asString, valueAt } from "../../shared/values/objects";
import type { Context, Draft } from "./types";

/** The region that the visitor's cookie names. */
export function cookieRegionId({ cookie: { hng } }: Context) {
  // The logs are searched for this spelling.
  const report = (error: unknown) => console.error("parse hng cookir error", hng, error);
  return hng && attempt(() => regionIdIn(hng), report);
}

/** The country of the visitor's IP address. */
export async function lookUpCountry(context: Context) {
  const tag = { __data_source: "intl-lbs", __data_param: { appId: "intl-lbs" } };
  const { code, data } = await context.getResFromDataSource(tag);
  return Number(code) === 0 ? asString(valueAt(data, "country_id")) : "";
}

export const visitorCountry = async (context: Context) =>
  context.cookie.hng ? cookieRegionId(context) : lookUpCountry(context);

/** A step: on a server, the region becomes part of the request, and so of its fallback document's name. */
export async function addRegion(_draft: Draft, context: Context) {
  const country = await visitorCountry(context);
  if (!country || country === homeRegionId) return;
  if (context.gatxParams) context.gatxParams.regionID = country;
  if (context.backupParams) {
    context.backupParams = [...new Set([...commaList(context.backupParams), "regionID"])].join(",");
  }
}
