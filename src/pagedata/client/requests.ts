// The client's ways out of the page. Each loads its modules on first use, and rejects rather than throws.
import { requireDefault, requireModule } from "../../platform/require-modules";
import type { GatewayRequestParams, GatewayResponse } from "../../service/api";
import { singleFlight } from "../../shared/async/single-flight";
import { delay, withTimeout } from "../../shared/async/with-timeout";
import { globalScope } from "../../shared/runtime";
import { decodeSafely } from "../../shared/urls/query";
import { valueAt } from "../../shared/values/objects";
import { readAppPrefetch } from "../app-prefetch";
import { contentTimeoutMs } from "../ask-region";
import { firstTag, requestSlot, type SlotClient } from "../fallback/slot-refill";
import { withPageSettings } from "../page-config";
import { isGatewaySuccess } from "../page-data-service";
import { isScreenFor } from "../read-document";
import { moduleFamily } from "./module-families";
import type { PageCtx } from "./types";

type Gateway = { request(params: GatewayRequestParams): Promise<GatewayResponse> };
type Cookies = { get(name: string): string | undefined | Promise<string | undefined> };
type Fetch = (url: string, options: object) => Promise<{ json(): Promise<unknown> }>;

/**
 * Used when a request brings no timeout of its own.
 */
const fetchTimeoutMs = 3000;
/** For modules that something else stands in for. */
const optionalTimeoutMs = 2500;

/**
 * Throwing inside the timeout's handler turns a late module into a rejection.
 */
const refuseLate = () => {
  throw new Error("a module is too late");
};

export const gatxReq: PageCtx["gatxReq"] = async (request) => {
  const { gateway, cookies } = moduleFamily();
  // The cookie library is named as a dependency, so both are requested together.
  const client = await requireModule<Gateway>(gateway, [cookies]);
  const response = await client.request(withPageSettings(request)).catch((failure) => {
    // The client may reject with something other than an Error; its content is kept as JSON in the
    // message.
    throw new Error(JSON.stringify(failure));
  });
  // A successful status without data is a failure too, so callers can rely on data being there.
  if (!isGatewaySuccess(response) || !response.data) throw new Error("gatx req cause error");
  return { ret: response.ret, data: response.data };
};

/**
 * One instance for the whole module, so that separate page contexts share it.
 */
const fetchOnce = /* @__PURE__ */ singleFlight();

export const fetchReq: PageCtx["fetchReq"] = async ({ url, method, callback, timeout = fetchTimeoutMs }) => {
  const family = moduleFamily();
  // Started before the slot client is asked for, and awaited only afterwards, so the slot client's
  // load doesn't hold it up.
  const loading = requireDefault<Fetch>(family.fetch);
  // A fallback document mostly leaves its slots to the page. It must not wait for their client's file, though.
  loadSlotClient().catch(() => {});
  const fetchJsonp = await loading;
  // The two fetch libraries take the JSONP callback's name under different options.
  const naming = family.isComponent ? { mode: "jsonp", jsonpCallbackFunctionName: callback } : { callback };
  const load = async (timeout: number) => (await fetchJsonp(url, { method, timeout, ...naming })).json();
  return fetchOnce(url, load, timeout);
};

export const prefetchReq: PageCtx["prefetchReq"] = async (key, { log }) => {
  // Just waits for the bridge to be loaded; its exports aren't used here. After 2500 ms the
  // prefetch is given up.
  await withTimeout(requireModule("@orvq/mui-mvndq-breezel/index"), optionalTimeoutMs, refuseLate);
  const info = (message: string) => log?.i(message);
  return readAppPrefetch(key, { info, error: info }, (response) => {
    // The app may hand over a gateway response or the screen itself. If the envelope isn't
    // successful or has no result value, the response is tried as the screen.
    const screen = (isGatewaySuccess(response) && valueAt(response, "data", "resultValue")) || response;
    return isScreenFor("phone", screen) ? screen : undefined;
  });
};

export const cookieReq: PageCtx["cookieReq"] = async (_pageUrl, names) => {
  const { gateway, cookies, isComponent } = moduleFamily();
  // The request can't leave before the gateway's client is there, so that long they cost nothing.
  const reader = await Promise.race([
    requireModule<Cookies>(cookies, [gateway]),
    requireModule(gateway)
      .catch(() => {})
      .then(() => delay(optionalTimeoutMs))
      .then(refuseLate),
  ]);
  // A cookie without a value leaves no pair: for a, b and c with b missing, the result is
  // "a=1;c=3".
  const pairs = names.map(async (name) => {
    const value = await reader.get(name);
    const pair = value && `${name}=${value}`;
    // The markup pages' reader has decoded the value already.
    return pair && isComponent ? decodeSafely(pair) : pair;
  });
  return (await Promise.all(pairs)).filter(Boolean).join(";");
};

/**
 * The client is passed as a function, so the slot request decides whether to load it, and the time
 * limit starts with that load.
 */
export const dynamicReq: PageCtx["dynamicReq"] = (tag, options) =>
  requestSlot(
    () => withTimeout(loadSlotClient(), contentTimeoutMs, refuseLate),
    firstTag(tag),
    options,
    runPageHook,
  );

async function loadSlotClient(): Promise<SlotClient> {
  const { isComponent, slots, fetch } = moduleFamily();
  // The component library exports the client itself. The markup library's default export is the
  // channel class, wrapped below to give both the same shape.
  if (isComponent) return requireModule<SlotClient>(slots, [fetch]);
  return { ChannelDynamic: await requireDefault<SlotClient["ChannelDynamic"]>(slots, [fetch]) };
}

function runPageHook(config: object) {
  // Resolves when the page's hook calls back, so a hook can finish asynchronous work on the
  // configuration first. Without a hook it resolves at once.
  return new Promise<void>((start) => {
    const hooks = globalScope.$mosaiko?.dynamic;
    if (hooks?.preMiddleWare) hooks.preMiddleWare({ config }, start);
    else start();
  });
}
