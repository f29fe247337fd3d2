import jsonpFetch from "../../service/fetch/jsonp-fetch";
import { withTimeout } from "../../shared/async/with-timeout";
import { readCookie } from "../../shared/cookies";
import { attempt } from "../../shared/guarded";
import { addScript } from "../../shared/network/script-element";
import { signInHost } from "../../shared/settings/account";
import { globalMallMobileHost, regionCookieHost } from "../../shared/settings/region";
import { mallHomeHost } from "../../shared/settings/sites";
import { secureScheme } from "../../shared/settings/url-parts";
import { asString, valueAt } from "../../shared/values/objects";
import { regionOf } from "./find-region";

const bridgeTimeoutMs = 1000;

/** Calls back with a cookie's value, decoded; one that can't be decoded counts as absent. */
export function get(name: string, callback: (value?: string) => void) {
  const stored = readCookie(name)?.replace(/^"(.*).$/, "$1");
  const value = attempt(() => stored?.replace(/(%[0-9A-Z]{2})+/g, decodeURIComponent));
  const { userAgent } = navigator;
  // On iPhones, the app's web view may not have got the app's cookies yet.
  const mayLackCookies = /iPhone/i.test(userAgent) && /OrvqApp\((WAVURO|VNDQ)\//.test(userAgent);
  if (!value && mayLackCookies && window.Breezel?.isAvailable) readAppCookie(name).then(callback);
  else callback(value);
}

function readAppCookie(name: string) {
  const url = location.href || `${secureScheme}//${globalMallMobileHost}/`;
  const response = new Promise((resolve) => {
    window.Breezel?.call("BZQCookie", "read", { url }, resolve, resolve)?.catch?.(resolve);
  });
  const value = response.then((cookies) => asString(valueAt(cookies, "value", name)) || undefined);
  return withTimeout(value, bridgeTimeoutMs, () => undefined);
}

/** Has the cookie service set the region cookie, and the login service pass it on to the mall. Never rejects. */
export async function set(regionId: string, callback?: () => void) {
  try {
    const url = `//${regionCookieHost}/cookieController/processUserCookie?site=${regionOf(regionId).cookie}`;
    const response = await jsonpFetch(url, { method: "jsonp" });
    if (valueAt(await response.json(), "ret") !== true) {
      console.error("写入地区cookie失败，请重试");
      return;
    }
    const target = encodeURIComponent(`${secureScheme}//${mallHomeHost}/`);
    addScript(`${secureScheme}//${signInHost}/jump?target=${target}`).loaded.then(
      callback,
      callback ?? (() => {}),
    );
  } catch (error) {
    console.error(error);
  }
}
