import { marketplaceDomain } from "../../../shared/settings/sites";
import { mayRepeat } from "../repeats";
import { transmit } from "../transmit";
import type { Step } from "../types";

/** Signs the visitor in when the gateway asks for it, and sends the request again. */
export const signIn: Step = function (next) {
  return next().then(() => {
    const { params, options, config } = this;
    const answer = options.retJson!;
    if (!/SESSION_EXPIRED|SID_INVALID|AUTH_REJECT|NEED_LOGIN/.test(String(answer.ret))) return;
    answer.retType = 2;

    const isWanted = [config.LoginRequest, options.LoginRequest, params.needLogin].includes(true);
    const login = window.lib?.login;
    if (options.BreezelRequest === true || !isWanted || !login) return;
    // Safari keeps the account service's cookies from frames on other sites.
    const isSafari = /safari/i.test(navigator.userAgent) && !/chrome|qqbrowser/i.test(navigator.userAgent);
    if (isSafari && options.safariGoLogin === true && options.pageDomain !== marketplaceDomain) {
      login.goLogin();
    } else if (mayRepeat(this, "signIn")) {
      return login.goLoginAsync().then(() => transmit(this));
    }
  });
};
