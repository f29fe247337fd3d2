import type { GatewayResponse } from "../../platform/contracts/gateway";
import type { LoginStateCallback, NickCallback } from "../../platform/contracts/login";
import { guarded } from "../../shared/guarded";
import { asRecord } from "../../shared/values/objects";
import { nickFromCookies } from "./nick";
import { promiseBeside } from "./promise-beside";

/** Asks the gateway who is signed in; a page without a gateway client goes by its cookies. */
export function isLogin(callback?: LoginStateCallback) {
  const gatx = window.lib?.gatx;
  if (!callback || !gatx) {
    const nick = nickFromCookies();
    callback?.(!!nick, { data: { nick } });
    return !!nick;
  }
  const onResponse = (response: GatewayResponse) => {
    const { SUCCESS, SESSION_EXPIRED } = gatx.RESPONSE_TYPE;
    const { retType } = response;
    callback(retType === SUCCESS ? true : retType === SESSION_EXPIRED ? false : undefined, response);
  };
  const request = {
    api: "gatx.user.getUserSimple",
    v: "1.0",
    data: {},
    ecode: 1,
    sessionOption: "AutoLoginOnly",
    jsonpIncPrefix: "liblogin",
  };
  gatx.request(request, onResponse, onResponse);
  return undefined;
}

export const isLoginAsync = (callback?: LoginStateCallback) =>
  promiseBeside(callback, (resolve, reject) => {
    isLogin((isSignedIn, response) => {
      guarded(callback, undefined, isSignedIn, response);
      if (isSignedIn) resolve(response);
      else reject(response);
    });
  });

export function getUserNick(callback?: NickCallback) {
  if (!callback) return nickFromCookies();
  isLogin((isSignedIn, response) => {
    const { nick } = asRecord(asRecord(response).data);
    if (isSignedIn === false) callback("");
    else callback(isSignedIn && typeof nick === "string" ? nick : undefined);
  });
  return undefined;
}

export const getUserNickAsync = (callback?: NickCallback) =>
  promiseBeside<string>(callback, (resolve, reject) => {
    getUserNick((nick) => {
      guarded(callback, undefined, nick);
      if (nick) resolve(nick);
      else reject();
    });
  });
