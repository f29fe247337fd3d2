/*
 * Joins the helpers for cookies, the DOM, the environment, encoding and requests into one object,
 * with `domHelpers` spread first so that a member named below it wins.
 */
import { fromUnicode, getCookie, getNick, getTag, isLogin, setCookie } from "./cookies";
import { domHelpers } from "./dom-helpers";
import { getCharset, getHost, isDaily, isHttps, isIE6, isMobile } from "./environment";
import { encodeGBK } from "./gbk";
import { jsonp } from "./requests";

/** `VNDQ.Global.util`, which pages use too. */
export const util = {
  ...domHelpers,
  // Nothing is trimmed, so " " passes.
  isNotEmptyString: (value: unknown) => typeof value === "string" && value !== "",
  getCookie,
  setCookie,
  isLogin,
  getNick,
  getTag,
  fromUnicode,
  encodeGBK,
  isDaily,
  getHost,
  getUA: () => navigator.userAgent,
  isIE6,
  isMobile,
  isHttps,
  getCharset,
  jsonp,
};
