import { marketplaceDomain } from "../../../shared/settings/sites";
import { RESPONSE_TYPE, sessionExpired } from "../results";
import { isRefused, mayRetry } from "../retries";
import { transmit } from "../transmit";
import type { ClientStep } from "../types";

/** Signs the visitor in when the gateway asks for it, and retries the request. */
export const signIn: ClientStep = function (next) {
  const { params, options, client } = this;
  const { endedSignIn } = client;
  return next().then(() => {
    const response = options.retJson!;
    if (!isRefused(response, sessionExpired) || this.isDealtWith) return;
    response.retType = RESPONSE_TYPE.SESSION_EXPIRED;

    const isEnabled = [client.config.LoginRequest, options.LoginRequest, params.needLogin].includes(true);
    const login = window.lib?.login;
    if (options.BreezelRequest === true || !isEnabled || !login) return;
    // Safari withholds the account service's cookies from frames on other sites.
    const isSafari = /safari/i.test(navigator.userAgent) && !/chrome|qqbrowser/i.test(navigator.userAgent);
    if (isSafari && options.safariGoLogin === true && options.pageDomain !== marketplaceDomain) {
      login.goLogin();
    } else if (mayRetry(this, "signIn")) {
      const { endedSignIn: latest } = client;
      const signedIn = latest && latest !== endedSignIn ? latest : login.goLoginAsync();
      const end = () => {
        client.endedSignIn = signedIn;
      };
      signedIn.then(end, end);
      return signedIn.then(() => transmit(this));
    }
  });
};
