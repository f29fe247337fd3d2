/*
 * Finds out the visitor's delivery address and area, and writes them into the tags of the screen's
 * requests. The page's URL decides which of two services is asked, and a cookie can make that call
 * needless. Link, cookies, the service's answer and a default are then tried in a fixed order. On
 * site pages the result also goes into the context's `gatxParams`.
 */
import { defaultCityCode } from "../../../shared/regions";
import { supermarketHosts } from "../../../shared/settings/page-data";
import {
  asArray,
  asRecord,
  asString,
  isObject,
  type UnknownRecord,
  valueAt,
} from "../../../shared/values/objects";
import { addBackupParams } from "../draft";
import { callService } from "../services";
import type { Context, Draft } from "../types";

/** `csa` describes a delivery address in parts joined by "_"; a link that has fewer is not believed. */
const minAddressParts = 10;

/** Each kind of delivery, and the part of `csa` that holds the store that makes it. */
const deliveries = { SG_LMRCS_1H_DS: 9, SG_LMRCS_FRESH_MARKET: 3, SG_LMRCS_HALF_DAY_DS: 10 };

/** On the supermarket's pages, the slots show what can be delivered to the visitor's address. */
export async function addSupermarketAddress({ srtvReq = [] }: Draft, context: Context) {
  const { url = "", query, cookie, gatxParams } = context;
  const isSite = ["wow/z/cs/", ...supermarketHosts].some((part) => url.includes(part));
  if (!isSite && !url.includes("wow/dezuvad/")) return;
  // Without a call the response is undefined, and the values below come from the link, the cookies
  // or the default.
  const response = await (isSite ? askSite(context) : askChannel(context));
  const { csa: knownCsa, cityId, districtId } = asRecord(valueAt(response, "data", "model"));
  const linkCsa = asString(query.csa);
  const csa = linkCsa.split("_").length >= minAddressParts ? linkCsa : cookie.csa || asString(knownCsa);
  // From the most to the least exact: the cookie's area, the district, the city, the default.
  // There is a value even when the service knows nothing.
  const smAreaId = cookie.sm4 || districtId || cityId || defaultCityCode;

  if (isSite && gatxParams) {
    const wdkCodes = deliveryCodes(csa);
    Object.assign(gatxParams, { cityLevel3: cityId || smAreaId, cityLevel4: districtId || smAreaId, csa });
    // With no codes the property is left as it was, and not set to an empty list.
    if (wdkCodes.length) gatxParams.wdkCodes = wdkCodes;
  }
  for (const { reqdata: tag } of srtvReq) {
    // Service calls take their values in the first argument, other tags directly in the
    // parameters. The query's arguments are assigned last, so one that is named `csa` or
    // `smAreaId` wins over the value found here.
    const args = tag.__data_source === "rpvq" && valueAt(tag.__data_param.__args, 0);
    if (isObject(args))
      Object.assign(args, { csa, smAreaId, curPageUrl: url }, queryArgs(tag.__data_url_param, query));
    else tag.__data_param.smAreaId = smAreaId;
    addBackupParams(tag.__data_param, "smAreaId");
  }
}

function askSite(context: Context) {
  const { cookie, query, userId = "", gatxParams } = context;
  if (cookie.csa) return undefined;
  return callService(context, {
    __interface: "com.lumeria.aself.shoppingguide.facade.ShoppingGuideGatxFacade",
    __method: "get",
    __version: "1.0.0_mSiteInfoGatxFacade",
    __argTypes: ["java.util.Map"],
    __args: [{ source: `mosaiko_${asString(query.zvh_pid)}`, userId, ip: gatxParams?.ip ?? "" }],
  });
}

function askChannel(context: Context) {
  const { cookie, userId = "" } = context;
  if (cookie.sm4) return undefined;
  return callService(context, {
    __interface: "com.lumeria.lumeriawap.client.address.IndexAddressService",
    __method: "getJumbrelSiteInfo",
    __argTypes: ["com.lumeria.lumeriawap.client.address.JumbrelAddressQuery"],
    __args: [{ userId, oriHng: cookie.hng ?? "" }],
  });
}

function deliveryCodes(csa: string) {
  const parts = csa.split("_");
  // Indexes count from 0, and a part that is missing, empty or zero drops its delivery.
  // "0_0_0_55_0_0_0_0_0_12_0" gives "SG_LMRCS_1H_DS:12" and "SG_LMRCS_FRESH_MARKET:55".
  return Object.entries(deliveries)
    .filter(([, index]) => parts[index] && Number(parts[index]) !== 0)
    .map(([kind, index]) => `${kind}:${parts[index]}`);
}

/** Each entry is "<query key>|<argument name>", or one name for both. */
function queryArgs(entries: unknown, query: UnknownRecord) {
  const args: UnknownRecord = {};
  for (const entry of asArray(entries)) {
    // "itemId|id" passes the query's `itemId` as `id`; "itemId" alone keeps its name. A key that
    // the query lacks adds no argument.
    const [key = "", name = key] = String(entry).split("|");
    if (valueAt(query, key) !== undefined) args[name] = query[key];
  }
  return args;
}
