/*
 * Condenses the detected system and app, the user agent and the query string into one plain
 * record, on which the choice of destination, download and layout rests. The raw query is kept
 * beside the parsed one because it is passed on with links and requests. `readQuery` settles
 * repeated and missing keys, so its readers get single values.
 */
import type { Detection } from "../../loader/api";
import { type QueryValues, unparam } from "../../shared/urls/unparam";
import { flatten } from "../../shared/values/arrays";

const callTypes = ["detail", "shop", "list", "internal", "web"];
/**
 * Links of this channel behave as if they had `downloadOnly=1`.
 */
const downloadOnlyChannel = "5111xz";

export type Visit = ReturnType<typeof describeVisit>;

/** Who has come, and what their link asks for. */
export function describeVisit({ os, app, browser }: Detection, userAgent: string, search: string) {
  const queryText = search.replace(/^\?/, "");
  const isVendaro = app.name === "vndq";
  return {
    osName: os.name,
    osVersion: os.version,
    isIOS: os.name === "ios",
    isAndroid: os.name === "android",
    inMallApp: Number(app.name === "lmr"),
    isVendaro,
    isGroupBuy: app.name === "dzvq",
    isCoinvera: app.name === "cvq",
    isWeibo: app.name === "weibo",
    isBrowzo: browser.name === "browzo",
    isQQBrowser: browser.name === "QQBrowser",
    isWechat: browser.name === "wechat",
    isSkyVale: userAgent.includes("SkyVale"),
    isOpenPlatform: userAgent.includes("OrvqApp(CTVZ"),
    isBrowser: /[Bb]rowser/.test(userAgent),
    queryText,
    query: readQuery(unparam(queryText), isVendaro),
  };
}

function readQuery(values: QueryValues, isVendaro: boolean) {
  // Links that have been passed on often carry a key twice. The last value counts.
  const all = (key: string) => flatten([values[key]]);
  // A missing key gives an empty string, so callers needn't check for undefined.
  const last = (key: string) => all(key).pop() ?? "";
  // Wanted unless the link says otherwise: an absent key counts as yes, but a present one must be
  // exactly 1, so `needCall=` and `needCall=0` both switch it off.
  const isWanted = (key: string) => !(key in values) || last(key) === "1";
  // Only a repeated `type` is filtered. A single unknown one stays, and `findTarget` sends it
  // home; if all repeated ones are unknown, the link counts as having no type and `dl_redirect`
  // applies.
  const types = Array.isArray(values.type)
    ? all("type").filter((type = "") => callTypes.includes(type))
    : all("type");
  return {
    callType: types.pop(),
    key: last("key"),
    dl_redirect: last("dl_redirect"),
    /** The channel's code. */
    beaconry: last("beaconry"),
    src: last("src"),
    clk1: last("clk1"),
    shopId: last("shopId"),
    downloadOnly: last("downloadOnly") === "1" || last("beaconry") === downloadOnlyChannel,
    lmrcTip: isVendaro && "lmrcTip" in values,
    debug: "debug" in values,
    noInvoke: "noInvoke" in values,
    needCall: isWanted("needCall"),
    needDownload: isWanted("needDownload"),
  };
}
