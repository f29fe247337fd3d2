import { readCookie, readDecodedCookie } from "../../shared/cookies";

/** The signed-in visitor's nick from the cookies, escaped for markup; "" when nobody is signed in. */
export function nickFromCookies() {
  const nick =
    unlessNull(readDecodedCookie("_w_vndq_nick")) ??
    unlessNull(readEscaped(readCookie("_nk_") ?? readCookie("snk"))) ??
    unlessNull(readDecodedCookie("sn")) ??
    "";
  return nick.replace(/</g, "&lt;").replace(/>/g, "&gt;");
}

const unlessNull = (value?: string) => (value === "null" ? undefined : value);

/** Older cookies hold characters as "%XX", "%uXXXX" and "\uXXXX", one form inside the other. */
function readEscaped(value?: string) {
  return value && unescape(unescape(value).replace(/\\u/g, "%u"));
}
