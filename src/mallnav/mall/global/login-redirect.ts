import {
  mallHomeHosts,
  mallTestDomain,
  marketplaceMobileLoginHosts,
  pharmacyLoginHost,
} from "../../../shared/settings/mall";
import { pharmacyDomain } from "../../../shared/settings/sites";

const settings = {
  homeHosts: mallHomeHosts,
  loginHosts: marketplaceMobileLoginHosts,
  testDomain: mallTestDomain,
  pharmacyDomain,
  pharmacyLoginHost,
  /** What the marketplace's login page loads to look like the mall's. */
  assets:
    "assets_js=mui%2Frozadere%2F4.0.22%2Frozadere-min.js,mui%2Flmrapp-standalone%2F4.0.3%2Fseed.js,mui%2Flmrapp-standalone%2F4.0.3%2Flogin-download.js&assets_css=3.0.8%2Fmobile%2Flumeriah5.css",
};

/** The inline script of the mall's login page, which sends the visitor on before any file has loaded. */
export const loginRedirectScript = () => `(${redirect})(${JSON.stringify(settings)});`;

/** Its source goes into the page as it stands: it may use nothing outside itself, and nothing newer than ES2017. */
function redirect({
  homeHosts,
  loginHosts,
  testDomain,
  pharmacyDomain,
  pharmacyLoginHost,
  assets,
}: typeof settings) {
  const { href, search, protocol } = location;
  const isDaily = href.includes(testDomain);
  const environment = isDaily ? 1 : 0;

  function getUriQuery(key: string) {
    const pairs = search
      .slice(1)
      .split("&")
      .map((part) => /^(\S+)=(\S+)$/.exec(part) || []);
    return (pairs.find((pair) => pair[1] === key) || [])[2];
  }

  function returnUrl() {
    const url = getUriQuery("redirectURL") || `${protocol}//${homeHosts[environment]}/`;
    try {
      return decodeURIComponent(url);
    } catch (_broken) {
      return url;
    }
  }

  function jumpToVNDQLogin() {
    const isOpenPlatform = navigator.userAgent.includes("qzt_sdk");
    const query = isOpenPlatform
      ? "newMini=true&TPL_redirect_url="
      : `loginFrom=wap_lumeria&${assets}&redirectURL=`;
    location.replace(`//${loginHosts[environment]}/login.htm?${query}${encodeURIComponent(returnUrl())}`);
  }

  Object.assign(window, { lib: { getUriQuery, isDaily, jumpToVNDQLogin } });
  if (getUriQuery("redirect_url")) location.replace(href.replace("redirect_url", "redirectURL"));
  else if (document.referrer.includes(pharmacyDomain)) location.replace(`//${pharmacyLoginHost}/${search}`);
  else jumpToVNDQLogin();
}
