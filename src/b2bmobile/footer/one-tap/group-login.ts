import { addScript } from "../../../shared/network/script-element";
import { b2bLoginHost } from "../../../shared/settings/b2b";
import { asArray, asRecord, asString, isObject, type UnknownRecord } from "../../../shared/values/objects";
import { joinQuery } from "../../common/pairs";
import { handlerDot } from "./helpers";

declare global {
  interface Window {
    /** The login host's script sets one of these three. */
    xman_success?: unknown;
    need_activation?: unknown;
    xlogin_failed?: unknown;
  }
}

const signedInCode = "100";
/** Gives the security script time to take the device's fingerprint. */
const fingerprintDelayMs = 100;

function finishGroupLogin(dataObj: object, onSignedIn: () => void) {
  const result = window.xman_success;
  if (!isObject(result)) return false;
  Object.assign(result, { type: "login", dataObj });
  const closeAfterLogin = ({ xlogin_urls }: UnknownRecord) => asArray(xlogin_urls).length && onSignedIn();
  if (["1", "true"].includes(String(result.isNeedUmid)))
    setTimeout(closeAfterLogin, fingerprintDelayMs, result);
  else closeAfterLogin(result);
  window.xman_success = undefined;
  return true;
}

/**
 * If the finishing window's message reports a sign-in, has the login host turn its ticket into a session. True if
 * it has.
 */
export async function validateGroupLogin(data: unknown, actionRule: RegExp, onSignedIn: () => void) {
  const { st, ...logged } = asRecord(data);
  handlerDot("groupLogin", "google", logged);
  if (!actionRule.test(asString(logged.action)) || asString(logged.resultCode) !== signedInCode) return false;
  handlerDot("groupLoginSuccess", "google", logged);
  if (!st || st === "fail") return false;

  const login = { passport: asString(logged.loginId), join_from: "orvanta", return_url: location.href };
  const script = addScript(`//${b2bLoginHost}/validateSTGroup.htm?${joinQuery({ st, ...login })}`);
  const hasVerdict = await script.loaded.then(
    () => window.xman_success || window.need_activation || window.xlogin_failed,
    () => false,
  );
  script.element.remove();
  if (!hasVerdict) window.xlogin_failed = { error_type: "unavailable" };
  return finishGroupLogin(login, onSignedIn);
}
