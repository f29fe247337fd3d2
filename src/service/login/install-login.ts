import type {
  LoginAction,
  LoginCallback,
  LoginConfig,
  LoginLibrary,
  LoginOptions,
} from "../../platform/contracts/login";
import { appToken, containerVersion } from "../../shared/apps/app-token";
import { guarded } from "../../shared/guarded";
import { joinPairs } from "../../shared/urls/query";
import { navigate } from "../../shared/urls/safe-url";
import { encodeText } from "../../shared/values/text-encoding";
import { getUserNick, getUserNickAsync, isLogin, isLoginAsync } from "./login-state";
import { roundTripThroughApp, signInOverBridge } from "./native";
import { signInByPopup } from "./popup";
import { promiseBeside } from "./promise-beside";
import { sharedSignIn } from "./shared-sign-in";
import { accountSite, siteHost } from "./site";

/** How apps sign visitors in: they intercept the sign-in page's URL, or offer a call of their bridge. */
type NativeSignIn = "url" | "bridge";

/** The marketplace's app intercepts the URL in containers newer than this. */
const lastContainerWithoutSignIn = 5.2;
const defaultPopupTitle = "您需要登录才能继续访问";

/** Puts `lib.login` on the page; an existing object gets these operations. */
export function installLogin(nativeSignIn: NativeSignIn) {
  const { mainDomain, subDomain } = accountSite(location.hostname);
  const app = appToken()?.name;
  const inMarketplaceApp =
    app === "VNDQ" && Number.parseFloat(containerVersion() ?? "") > lastContainerWithoutSignIn;
  const config: LoginConfig = { loginName: "login.htm", logoutName: "logout.htm", subDomain };
  if (nativeSignIn === "bridge") config.forceNative = true;

  const generateUrl: LoginLibrary["generateUrl"] = (action = "login", params) => {
    let url = `//${siteHost("login", config.subDomain, mainDomain)}/${config[`${action}Name`]}`;
    for (const values of [params, config.loginUrlParams]) {
      if (!values) continue;
      url += (url.includes("?") ? "&" : "?") + joinPairs(values, encodeText);
    }
    return url;
  };

  const share = { login: sharedSignIn(), logout: sharedSignIn() };

  function dispatch(action: LoginAction, options: LoginOptions, callback?: LoginCallback) {
    const redirect = () => {
      const url = generateUrl(action, { redirectURL: options.redirectUrl || location.href });
      navigate(url, { replace: options.replace });
    };
    const isForced = !!app && options.forceNative === true;
    if (!callback) redirect();
    else if (nativeSignIn === "url" && (inMarketplaceApp || isForced)) {
      const url = generateUrl(action, { bzqLoginCallback: "bzqLoginCallback" });
      share[action](callback, (report) => roundTripThroughApp(url, report), true);
    } else if (action === "logout") redirect();
    else if (isForced && window.Breezel) {
      const bridge = window.Breezel;
      share.login(callback, (report) => signInOverBridge(bridge, options, report, redirect), true);
    } else if (app) redirect();
    else {
      const title = options.title || defaultPopupTitle;
      share.login(callback, (report) => signInByPopup({ config, generateUrl }, title, report, redirect));
    }
  }

  const go = (action: LoginAction) => (argument?: LoginOptions | string | LoginCallback) => {
    if (typeof argument === "function") dispatch(action, {}, argument);
    else if (typeof argument === "string") dispatch(action, { redirectUrl: argument });
    else if (nativeSignIn === "bridge" && argument?.url)
      dispatch(action, { ...argument, redirectUrl: argument.url });
    else dispatch(action, argument || {});
  };

  const goAsync = (action: LoginAction) => (first?: LoginCallback | boolean, second?: boolean) => {
    const callback = typeof first === "function" ? first : undefined;
    const defaultForceNative = action === "login" ? config.forceNative : undefined;
    const forceNative = (typeof first === "boolean" ? first : second) ?? defaultForceNative;
    return promiseBeside(callback, (resolve, reject) => {
      dispatch(action, { forceNative }, (outcome) => {
        guarded(callback, undefined, outcome);
        if (outcome === "SUCCESS") resolve(outcome);
        else reject(outcome);
      });
    });
  };

  const library: LoginLibrary = {
    isLogin,
    isLoginAsync,
    getUserNick,
    getUserNickAsync,
    config,
    generateUrl,
    goLogin: go("login"),
    goLogout: go("logout"),
    goLoginAsync: goAsync("login"),
    goLogoutAsync: goAsync("logout"),
  };
  window.lib ??= {};
  window.lib.login = Object.assign(window.lib.login ?? {}, library);
}
