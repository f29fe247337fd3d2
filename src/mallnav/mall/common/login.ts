import type { GetScript } from "../../../platform/modules/get-script";
import { whenBack } from "../../../shared/departure";
import { guarded } from "../../../shared/guarded";
import { cancelScript } from "../../../shared/network/script-element";
import { globalsByName } from "../../../shared/runtime";
import { loginPassHosts, marketplaceHomeHosts, memberInfoHosts } from "../../../shared/settings/mall";
import { unparam } from "../../../shared/urls/unparam";
import { asRecord, asString } from "../../../shared/values/objects";
import { record, serviceUrl } from "./environment";
import type { MallState, Status, UserCallback, UserInfo } from "./state";
import { nickMarkup } from "./text";

declare global {
  interface Window {
    _initMemberInfoCallback?(info: unknown): void;
  }
}

/** Reads a member of the global `userCookie`, which the login-status script defines; "" when it is missing. */
type ReadUserCookie = (name: string) => string;

/** Where the two generations of pages differ. */
interface LoginPlatform {
  getScript: GetScript;
  getCookie(name: string): string | undefined;
  statusUrl: string;
  /** Further members of the login state. */
  readMore?(read: ReadUserCookie): Partial<UserInfo>;
}

const timeoutSeconds = 3;

export const marketplaceStatusUrl = () => serviceUrl(marketplaceHomeHosts, "/go/app/lumeria/login-api.php");

export type Login = ReturnType<typeof addLogin<object>>;

/** Gives `Global` the operations that ask who the visitor is, and that let others wait for the result. */
export function addLogin<Target extends object>(target: Target, state: MallState, platform: LoginPlatform) {
  const { getScript, getCookie, statusUrl, readMore } = platform;
  const notify = (callback: UserCallback) => guarded(callback, window, state.userInfo);
  let latestRequest = 0;
  /** The scripts that have asked for the present visitor's details. */
  const detailScripts: HTMLElement[] = [];

  const operations = {
    loginStatusReady(callback: UserCallback) {
      if (state._isLoginStatusReady) notify(callback);
      else state._loginStatusReadyFnList.push(callback);
    },
    _fireLoginStatusReadyFnList() {
      if (state._isLoginStatusReady) return;
      state._isLoginStatusReady = true;
      state._loginStatusReadyFnList.splice(0).forEach(notify);
    },
    memberInfoReady(callback: UserCallback) {
      if (state._isMemberInfoReady) notify(callback);
      else state._memberInfoReadyFnList.push(callback);
    },
    /** Unlike the other list, this one stays: its callbacks run again when the visitor has changed. */
    _fireMemberInfoReadyFnList() {
      if (state._isMemberInfoReady) return;
      state._isMemberInfoReady = true;
      state._memberInfoReadyFnList.forEach(notify);
    },

    _seedLoginApi(success: () => void, error: () => void) {
      getScript(`${statusUrl}?${Math.random()}`, {
        success,
        error,
        timeout: timeoutSeconds,
        crossorigin: false,
      });
    },
    _initLoginStatus(): void {
      const pageNick = nickMarkup(getCookie("_nk_") || "");
      const request = ++latestRequest;
      const settle = (status: Status, read: ReadUserCookie) => {
        if (request !== latestRequest) return;
        const info = { ...readLoginState(read), ...readMore?.(read), status };
        const { isLogin, nick, vndqToken } = Object.assign(state.userInfo, info);
        // The visitor has signed in elsewhere, and the mall's domain doesn't have the cookies yet.
        if (isLogin && (nick !== pageNick || !vndqToken)) record(serviceUrl(loginPassHosts, "/pass.htm"));
        login._fireLoginStatusReadyFnList();
      };
      login._seedLoginApi(
        () => settle("success", readUserCookie),
        // Nothing is known, also where the page has known an earlier visitor.
        () => settle("error", () => ""),
      );
    },

    _initMemberInfo(): void {
      const { userInfo } = state;
      window._initMemberInfoCallback = (info) => {
        const { unb, trackId, uc1, isMallSeller } = userInfo;
        const cookies = { unb: { value: unb }, t: { value: trackId }, uc1: { value: uc1 }, login: true };
        userInfo.memberInfo = { ...asRecord(info), cookies, mallSeller: isMallSeller, status: "success" };
        login._fireMemberInfoReadyFnList();
      };
      const query = `callback=_initMemberInfoCallback&is_new=true&t=${Date.now()}`;
      const script = getScript(serviceUrl(memberInfoHosts, `/member/query_member_top.do?${query}`), {
        timeout: timeoutSeconds,
        // The service needs the visitor's cookies, whatever the page's seed says of its modules.
        crossorigin: false,
        error() {
          if (!detailScripts.includes(script)) return;
          userInfo.memberInfo.status = "error";
          login._fireMemberInfoReadyFnList();
        },
      });
      detailScripts.push(script);
    },

    /** Before asking again: nothing of the last visitor may reach the next, not even a late response. */
    _forgetVisitor(): void {
      detailScripts.splice(0).forEach(cancelScript);
      state._isLoginStatusReady = state._isMemberInfoReady = false;
      state.userInfo.memberInfo = {};
      globalsByName.userCookie = undefined;
    },

    /** What the cookies say, without asking the service. */
    isLogin() {
      const tracknick = getCookie("tracknick");
      return !!((getCookie("_l_g_") && (getCookie("_nk_") || tracknick)) || (getCookie("ck1") && tracknick));
    },
  };
  // They call each other through the target, where pages may replace them.
  const login: Target & typeof operations = Object.assign(target, operations);
  return login;
}

/** Tells who the visitor is, and again when the browser brings the page back. */
export function followVisitor(login: Pick<Login, "loginStatusReady">, callback: UserCallback) {
  login.loginStatusReady(callback);
  whenBack(() => login.loginStatusReady(callback));
}

const readUserCookie: ReadUserCookie = (name) => asString(asRecord(globalsByName.userCookie)[name]);

function readLoginState(read: ReadUserCookie): Partial<UserInfo> {
  const nick = nickMarkup(read("_nk_"));
  return {
    isLogin: !!(read("_l_g_") && nick),
    nick,
    tracknick: nickMarkup(read("tracknick")),
    trackId: read("t"),
    unb: read("unb"),
    uc1: read("uc1"),
    cookie2: read("cookie2"),
    vndqToken: read("_vndq_token_"),
    isMallSeller: !!unparam(read("uc1")).lmrb,
  };
}
