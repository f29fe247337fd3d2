import { readCookie, readDecodedCookie } from "../../shared/cookies";

/** The signed-in visitor's name, as cookies tell it, ready to stand in markup; "" when nobody is signed in. */
export function nickFromCookies() {
  const nick =
    unlessNull(readDecodedCookie("_w_vndq_nick")) ??
    unlessNull(readEscaped(readCookie("_nk_") ?? readCookie("snk"))) ??
    unlessNull(readDecodedCookie("sn")) ??
    "";
  return nick.replace(/</g, "&lt;").replace(/>/g, "&gt;");
}

const unlessNull = (text?: string) => (text === "null" ? undefined : text);

/** Older cookies hold characters as "%XX", "%uXXXX" and "\uXXXX", one form inside the other. */
function readEscaped(text?: string) {
  return text && unescape(unescape(text).replace(/\\u/g, "%u"));
}
