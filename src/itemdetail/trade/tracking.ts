// What a link tells the servers about where a buyer came from. Nothing else of the URL reaches an order: all that
// changes goods, price, payment or address is the buyer's choice, made on the page.
import { query } from "../../service/fetch/query-tool";
import { queryValue } from "../kit";
import type { Params } from "../model/sku-types";

const trackingKeys = [
  ...["spm", "scm", "pvid", "utparam", "track_params", "rn", "ttid"],
  // Advertising and affiliates.
  ...["orvq_trackid", "zvh_adlume", "pid", "bc_fl_src", "tkext"],
  ...["utm_source", "utm_medium", "utm_campaign", "utm_content", "utm_term"],
  // Live streams and brands' mini-programs.
  ...["gravimoParams", "smg_trace_id", "miniapp_source"],
];

const prefix = "ex_";

/**
 * The query's tracking values as extra parameters, not decoded. "ex_spm=1" also gives `spm`; in the embedded flow, where
 * the extra parameters join the order's own, only that counts.
 */
export function trackingParams(scene: string) {
  const params: Params = {};
  for (const pair of query().split("&")) {
    const [name = "", value, ...more] = pair.split("=");
    const isPrefixed = name.startsWith(prefix);
    const key = isPrefixed ? name.slice(prefix.length) : name;
    if (value === undefined || more.length || !trackingKeys.includes(key)) continue;
    if (isPrefixed) params[key] = value;
    if (scene !== "miniBuy") params[name] = value;
  }
  return params;
}

/**
 * The order's own fields. `activityId` is more than tracking: the servers got it with the page's URL and with each later
 * request for prices, so what the page shows is that campaign's offer, and the order has to be for the same.
 */
export const trackingFields = () => ({
  tks: queryValue("tks"),
  ttid: queryValue("ttid"),
  activityId: queryValue("activityId"),
  from_cashora: queryValue("frm") === "cashora" ? 1 : null,
});

/** Names the channel that led here, among the extra parameters. */
export function channelParams(): Params {
  const ybhpss = queryValue("ybhpss");
  return ybhpss ? { ybhpss } : {};
}
