import { appToken, containerVersion } from "../../shared/app-token";
import { encodeText } from "../../shared/text-encoding";
import { signByApp, signInOverBridge } from "./native";
import { signInByPopup } from "./popup";
import { questions } from "./signed-in";
import { accountSite, siteHost } from "./site";
import type { Kind, LoginConfig, SignInLibrary, SignInOptions, Told } from "./types";

/** How apps sign visitors in: they take over the sign-in page's address, or offer a call of their bridge. */
type AppSignIn = "address" | "bridge";

/** Puts `lib.login` on the page; an object that stands there gets these operations. */
export function installLogin(appSignIn: AppSignIn) {
  const { mainDomain, subDomain } = accountSite(location.hostname);
  const app = appToken()?.name;
  const inMarketplaceApp = app === "VNDQ" && Number.parseFloat(containerVersion()!) > 5.2;
  const config: LoginConfig = { loginName: "login.htm", logoutName: "logout.htm", subDomain };
  if (appSignIn === "bridge") config.forceNative = true;

  const generateUrl: SignInLibrary["generateUrl"] = (kind = "login", params) => {
    let address = `//${siteHost("login", config.subDomain, mainDomain)}/${config[`${kind}Name`]}`;
    for (const values of [params, config.loginUrlParams]) {
      if (!values) continue;
      const pairs = Object.keys(values).map((key) => `${key}=${encodeText(values[key])}`);
      address += (address.includes("?") ? "&" : "?") + pairs.join("&");
    }
    return address;
  };

  function go(kind: Kind, wish?: SignInOptions | string | Told, told?: Told) {
    const tell = typeof wish === "function" ? wish : told;
    const options = normalize(wish || {}, appSignIn);
    const goThere = () => {
      const address = generateUrl(kind, { redirectURL: options.redirectUrl || location.href });
      if (options.replace) location.replace(address);
      else location.href = address;
    };
    const isForced = !!app && options.forceNative === true;
    if (!tell) goThere();
    else if (appSignIn === "address" && (inMarketplaceApp || isForced)) {
      signByApp(generateUrl(kind, { bzqLoginCallback: "bzqLoginCallback" }), tell);
    } else if (kind === "logout") goThere();
    else if (isForced && window.Breezel) signInOverBridge(options, tell, goThere);
    else if (app) goThere();
    else signInByPopup({ config, generateUrl }, options.title || "您需要登录才能继续访问", tell);
  }

  const goAsync = (kind: Kind) => (told?: Told | boolean, forceNative?: boolean) => {
    const callback = typeof told === "function" ? told : undefined;
    const wish = typeof told === "boolean" ? told : forceNative;
    const usual = kind === "login" ? config.forceNative : undefined;
    const outcome = new Promise<unknown>((resolve, reject) => {
      go(kind, { forceNative: wish ?? usual }, (word) => {
        callback?.(word);
        if (word === "SUCCESS") resolve(word);
        else reject(word);
      });
    });
    if (callback) outcome.catch(() => {});
    return outcome;
  };

  const library: SignInLibrary = {
    ...questions,
    config,
    generateUrl,
    goLogin: (wish) => go("login", wish),
    goLogout: (wish) => go("logout", wish),
    goLoginAsync: goAsync("login"),
    goLogoutAsync: goAsync("logout"),
  };
  window.lib ??= {};
  window.lib.login = Object.assign(window.lib.login ?? {}, library);
}

function normalize(wish: SignInOptions | string | Told, appSignIn: AppSignIn): SignInOptions {
  if (typeof wish === "string") return { redirectUrl: wish };
  if (typeof wish === "function") return {};
  const { url } = wish as { url?: string };
  return url && appSignIn === "bridge" ? { ...wish, redirectUrl: url } : wish;
}
