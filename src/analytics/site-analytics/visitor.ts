/*
 * Describes the visitor from cookies and browser data, and hands the results to the SDK as global
 * properties. The cookie that holds the fingerprint is also written here.
 */
import { readCookie } from "../../shared/cookies";
import { attempt } from "../../shared/guarded";
import { decodeSafely } from "../../shared/urls/query";
import { md5 } from "../../shared/values/md5";
import { getCookie, setCookie } from "../common/cookies";
import { addGlobalProperties, callSdk, yesOrNo } from "./queue";

const fingerprintCookie = "vantri_finger_print";
const fingerprintLifetimeDays = 365;
const oldFacadeCookie = /cn_\d{10}_vantri|vantri_cross_id/;

export const userId = () => decodeSafely(getCookie("stlqplus_browzo_loginid"));

export function addUserId() {
  const id = userId();
  if (!id) return;
  addGlobalProperties({ stlq_user_id: id });
  callSdk("setMetaInfo", "_user_id", id);
}

export const addFakeLoginFlag = () =>
  addGlobalProperties({
    is_fake_login: yesOrNo(attempt(() => readCookie("fake_login_token")) !== undefined),
  });

export function addFingerprint() {
  const stored = getCookie(fingerprintCookie);
  // A stored fingerprint wins, so it stays the same when the browser or screen changes.
  const fingerprint = stored || attempt(computeFingerprint);
  if (!fingerprint) return;
  // Written only when new: the 365 days count from the first computation, and later visits don't
  // extend them.
  if (!stored) setCookie(fingerprintCookie, fingerprint, { expires: fingerprintLifetimeDays });
  addGlobalProperties({ finger_print: fingerprint });
}

/** Of what the browser tells every page anyway. */
function computeFingerprint() {
  const { userAgent, language, hardwareConcurrency } = navigator;
  const { width, height, colorDepth } = screen;
  const timeZone = new Date().getTimezoneOffset();
  // Order and separator are part of the hashed text. Changing either gives visitors without the
  // cookie a different fingerprint.
  return md5([userAgent, language, hardwareConcurrency, width, height, colorDepth, timeZone].join("|"));
}

/** Earlier versions of the facade left large cookies, which went with every request. */
export function removeOldCookies() {
  // Reading `document.cookie` can throw, as in a sandboxed frame. The list is then empty.
  const cookies = attempt(() => document.cookie.split(/;\s*/)) ?? [];
  for (const cookie of cookies.filter((cookie) => oldFacadeCookie.test(cookie))) {
    // The pair is cut at its first `=` to leave the name, and the negative lifetime makes the
    // browser drop the cookie.
    setCookie(cookie.replace(/=.*/, ""), "", { expires: -1 });
  }
}

/** What the reports leave out when they count visitors. */
export const clientFlags = () => ({
  common_is_lt_ie8: yesOrNo(/MSIE [1-8]\./.test(navigator.userAgent)),
  common_is_spider_hit: yesOrNo(/spider|crawler|slurp|bot[/;)-]/i.test(navigator.userAgent)),
});
