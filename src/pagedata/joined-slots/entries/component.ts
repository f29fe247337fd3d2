/*
 * Binds the joined-slot requests to the component gateway and to `componentFetch`, and offers them
 * as a class for one slot and a function for a whole tree. Both work on the one client made at
 * load, so they share its plugins, transport and fallback loader.
 */
import componentFetch from "../../../service/fetch/component-fetch";
import { config } from "../../../service/wrappers/component-gateway";
import { appendQuery } from "../../../shared/urls/query";
import { isPlainObject, type UnknownRecord } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import { log } from "../../slots/page-helpers";
import { bottom, debugParams, userId, utcp } from "../../slots/plugins/common-plugins";
import { requestResultValue } from "../../slots/requests/component-gateway";
import { usePreReleaseGatewayIfAsked } from "../../slots/slot-services";
import { createClient } from "../client";
import { BaseChannelDynamic } from "../joined-channel-dynamic";
import { type TreeArguments, TreeFiller } from "../joined-dynamic";
import type { ChannelOptions } from "../types";

/**
 * Leaves out undefined values and sends plain objects as JSON: `{ a: 1, b: undefined, c: { d: 2 }
 * }` keeps `a` and `c`, the latter as the encoded text of `{"d":2}`.
 */
const queryOf = (params: UnknownRecord) =>
  Object.entries(params)
    .filter(([, value]) => value !== undefined)
    .map(
      ([name, value]) =>
        `${encodeText(name)}=${encodeText(isPlainObject(value) ? JSON.stringify(value) : value)}`,
    )
    .join("&");

const client = createClient({
  builtIn: { userId, utcpDebug: (args) => debugParams(args, "customUserId", "debug"), bottom, utcp },
  defaultPlugins: ["userId", "utcpDebug", "bottom", "utcp"],
  onError: log,
  requestGateway: requestResultValue,
  async requestJsonp(url, params, timeout, jsonpCallbackFunctionName) {
    const options = { mode: "jsonp", timeout, jsonpCallbackFunctionName } as const;
    return (await componentFetch(appendQuery(url, queryOf(params)), options)).json();
  },
  readsFallbackHosts: true,
  passesErrors: true,
});

usePreReleaseGatewayIfAsked(config);

export class ChannelDynamic extends BaseChannelDynamic {
  constructor(options: ChannelOptions) {
    super(client, options);
  }
}

/** Pages call it with and without `new`. */
export function Dynamic(data: unknown, ...args: TreeArguments) {
  // An object returned from a function called with `new` replaces the new instance, so both ways
  // of calling give the `TreeFiller`.
  return new TreeFiller(client, data, args);
}

/**
 * `SrtvBottom` is the client's instance, not the class: `setIO` on it redirects the derived
 * fallback files of both exports, while slot requests keep using `IO`.
 */
export const { io: IO, bottom: SrtvBottom } = client;

export default { Dynamic, ChannelDynamic, IO, SrtvBottom };
