/*
 * Marks the response of an expired session and, where signing in is enabled, repeats the request
 * after the login has succeeded. The client remembers the last sign-in that ended, so that a late
 * refusal of an older request takes over its outcome instead of asking the visitor again.
 */
import { marketplaceDomain } from "../../../shared/settings/sites";
import { RESPONSE_TYPE, sessionExpired } from "../results";
import { isRefused, mayRetry } from "../retries";
import { retryWith } from "../transmit";
import type { ClientRequest, ClientStep } from "../types";

/** Signs the visitor in when the gateway asks for it, and has the request sent again. */
export const signIn: ClientStep = function (next) {
  const { params, options, client } = this;
  return next().then(() => {
    const response = options.retJson!;
    if (!isRefused(response, sessionExpired)) return;
    response.retType = RESPONSE_TYPE.SESSION_EXPIRED;
    const isEnabled = [client.config.LoginRequest, options.LoginRequest, params.needLogin].includes(true);
    if (options.BreezelRequest !== true && isEnabled) return retryWith(this, () => signInAgain(this));
  });
};

async function signInAgain(request: ClientRequest) {
  const { options, client, attempt } = request;
  const login = window.lib?.login;
  if (!login) return;
  // Safari withholds the account service's cookies from frames on other sites.
  const isSafari = /safari/i.test(navigator.userAgent) && !/chrome|qqbrowser/i.test(navigator.userAgent);
  if (isSafari && options.safariGoLogin === true && options.pageDomain !== marketplaceDomain) {
    login.goLogin();
    return;
  }
  if (!mayRetry(request, "signIn")) return;
  if (client.signIn && attempt <= client.signIn.lastAttempt) await client.signIn.answer;
  else {
    const answer = login.goLoginAsync();
    // Runs for a cancelled sign-in, too. If the count is 3 by then, a request of attempt 2 or 3
    // that is refused later awaits this same answer, while attempt 4 opens a new sign-in.
    const end = () => {
      client.signIn = { answer, lastAttempt: client.attemptCount };
    };
    answer.then(end, end);
    await answer;
  }
  return [];
}
