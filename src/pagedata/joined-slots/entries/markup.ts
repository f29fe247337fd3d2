/*
 * Binds the joined-slot requests to the `gatx` gateway module and to a JSONP fetcher that is
 * loaded only when a request needs it. Its one export requests a single slot, after plugins that
 * can also add the visitor's region. Errors stay silent here: `onError` drops them, and
 * `errCallback` is called without a reason.
 */
import { requireDefault } from "../../../platform/require-modules";
import type jsonpFetch from "../../../service/fetch/jsonp-fetch";
import gatx from "../../../service/gateway/entries/module";
import { valueAt } from "../../../shared/values/objects";
import { getQuery } from "../../slots/page-helpers";
import { bottom, debugParams, userId, utcp } from "../../slots/plugins/common-plugins";
import { usePreReleaseGatewayIfAsked } from "../../slots/slot-services";
import { dezuvad, region } from "../area-plugins";
import { createClient } from "../client";
import { BaseChannelDynamic } from "../joined-channel-dynamic";
import type { ChannelOptions } from "../types";

const ignore = () => {};
const regionIp = getQuery("zvh_region_ip");

const client = createClient({
  builtIn: {
    region: (args) => region(args, regionIp),
    dezuvad,
    userId: (args) => userId(args, ignore),
    utcpDebug: (args) => debugParams(args, "customUserId"),
    bottom,
    utcp,
  },
  defaultPlugins: ["region", "userId", "utcpDebug", "bottom", "utcp"],
  onError: ignore,
  // Unwraps the gateway's answer, since `DynamicRequest` looks slot ids up directly in what the
  // transport returns.
  requestGateway: async (request) => valueAt(await gatx.request(request), "data", "resultValue"),
  async requestJsonp(url, params, timeout, callback) {
    const fetchJsonp = await requireDefault<typeof jsonpFetch>("@orvq/mui-fetch/jsonp");
    // Fallback files are asked for with `{}`, which becomes no body at all.
    const body = Object.keys(params).length ? params : undefined;
    return (await fetchJsonp(url, { method: "jsonp", body, timeout, callback })).json();
  },
  readsFallbackHosts: false,
  passesErrors: false,
});

usePreReleaseGatewayIfAsked((settings) => Object.assign(gatx.config, settings));

export default class ChannelDynamic extends BaseChannelDynamic {
  constructor(options: ChannelOptions) {
    super(client, options);
  }
}
