import { readDecodedCookie, writeCookie } from "../../../shared/cookies";
import { unparam } from "../../../shared/urls/unparam";
import { asString } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import { encodeGBK } from "./gbk";

const dayMs = 86_400_000;

export const getCookie = (name: string) => readDecodedCookie(name) ?? "";

/** `expires` is a date or a number of days. Without `path`, the cookie holds for the page's folder. */
export function setCookie(
  name: string,
  value: unknown,
  expires?: number | Date,
  domain?: string,
  path?: string,
  secure?: boolean,
) {
  const end = typeof expires === "number" ? new Date(Date.now() + expires * dayMs) : expires;
  writeCookie(name, encodeText(value), { expires: end || undefined, domain, path: path || "", secure });
}

export const isLogin = () =>
  !!((getCookie("_l_g_") && (getCookie("_nk_") || getCookie("tracknick"))) || getCookie("lgc"));

export const fromUnicode = (text: string) =>
  text.replace(/\\u([\da-f]{4})/gi, (_, code: string) => String.fromCharCode(Number.parseInt(code, 16)));

export const memberNick = () =>
  fromUnicode(getCookie("_nk_") || getCookie("lgc")).replace(/[<>%&;\\'"]/g, "");

/** With `encoded`, as the avatar service takes it. */
export const getNick = (encoded = false) => (encoded ? encodeGBK(memberNick()).toLowerCase() : memberNick());

/** The member's level; NaN when the cookie doesn't say. */
export const getTag = () => Number.parseInt(asString(unparam(getCookie("uc1")).tag), 10);
