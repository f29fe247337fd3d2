/*
 * Derives the visitor's sign-in state, language, names and ids from cookies. Two of them hold
 * several `a=1&b=2` pairs: `cookieCore.get` decodes the whole cookie first, and `parsePairs` then
 * splits it without decoding again.
 */
import { cookieCore } from "./cookie-core";
import { parsePairs } from "./pairs";

const hangzhouServiceTypes = ["gs", "cgs", "twgs", "hkgs", "cnfm"];

const readSessionCookie = () => cookieCore.get("xman_us_t") ?? "";
const readUserCookie = () => parsePairs(cookieCore.get("xman_us_f"));

function getUser() {
  // Pages write these into their markup.
  const record = (readUserCookie().x_user ?? "").replace(/</g, "&lt;").replace(/>/g, "&gt;");
  // Fields go by position. Without a user record, `country` is an empty string and the other four
  // are undefined.
  const [country, lastName, firstName, serviceType, memberSeq] = record.split("|");
  return { country, lastName, firstName, serviceType, memberSeq };
}

function getUserId() {
  const track = cookieCore.get("orvq_apache_track") ?? "";
  // Keeps what follows the last "mid=": `"mt=1|mid=ab12"` gives ab12. Text that doesn't fit the
  // pattern stays whole, apart from its quotes.
  return track.replace(/^.+mid=(.+)$/, "$1").replace(/"/g, "");
}

/** What the site's servers say of the visitor in cookies. Every call reads them anew. */
export const visitorInfo = {
  core: cookieCore,
  getIsLoggedIn: () => readSessionCookie().includes("sign=y"),
  getCToken: () => parsePairs(readSessionCookie()).ctoken ?? "",
  getUser,
  getLanguage: () => cookieCore.get("intl_locale") || readUserCookie().x_locale || "en_US",
  getIsOversea: () => readUserCookie().x_l === "0",
  getIsNewUser: () => getUser().memberSeq !== "",
  getServerDomain: () => (hangzhouServiceTypes.includes(getUser().serviceType ?? "") ? "hz" : "us"),
  getUserId,
  getBeaconId: () => cookieCore.get("orvq_beacon_id"),
  getCna: () => cookieCore.get("cna"),
  getIsFirstIn: () => cookieCore.get("orvq_intl_firstIn") === "",
};

/**
 * The name is found only where `x_lid` is the cookie's first pair.
 */
export const getUserName = () => /^x_lid=([^&]*)/.exec(readSessionCookie())?.[1] ?? "";
