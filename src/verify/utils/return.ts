import { readCookie } from "../../shared/cookies";
import { attempt } from "../../shared/guarded";
import { secureScheme } from "../../shared/settings/url-parts";
import { alternateSecurityHost, homeHosts, securityHost } from "../../shared/settings/verification";
import { localStore, sessionStore } from "../../shared/storage";
import { isSafeUrl } from "../../shared/urls/safe-url";
import { customConfig, readConfig } from "../page/config";
import { environment, isInFrame } from "../page/environment";
import { isCheckUrl, urlContains, withoutFragment } from "../page-url";
import { announcePass } from "./frame-messages";
import { hasMiniProgramHost, returnToMiniProgram } from "./mini-program";

const returnUrlKey = "x5referer";
const returnAtOnceKey = "closeReturn";
const defaultSleepSeconds = 2;
const passLifetimeSeconds = 1800;

const onStorageError = (error: unknown) => console.log("err", error);

let isClosed = false;

/**
 * Ends the page and hands the visitor back. `transport` is the request that brought the pass, if any did.
 * `isUnasked` is for a page that does nothing else, and would load itself for ever in place of the home page.
 */
export function close(transport?: XMLHttpRequest, isUnasked = false) {
  // A widget that calls back twice would find the return URL used up, and lead to the home page.
  if (isClosed) return;
  isClosed = true;
  if (isInFrame() && isCheckUrl()) announcePass();
  else if (environment().isInNativeSdk) returnToNativeComponent();
  else if (hasMiniProgramHost()) returnToMiniProgram(transport);
  else returnInBrowser(isUnasked);
}

/** A page that stands in place of a protected one has that page's URL. */
export function rememberReturnUrl(url = location.href) {
  if (!isCheckUrl()) sessionStore.set(returnUrlKey, url, onStorageError);
}

export function initReferrer() {
  const returnsAtOnce = localStore.get(returnAtOnceKey, onStorageError);
  localStore.remove(returnAtOnceKey, onStorageError);
  const returnUrl = returnsAtOnce && sessionStore.get(returnUrlKey, onStorageError);
  // Without a URL the request was meant for another tab, and this visitor has a check to pass.
  if (returnUrl) load(returnUrl);
  else rememberReturnUrl();
}

function returnInBrowser(isUnasked: boolean) {
  const returnUrl = sessionStore.get(returnUrlKey);
  sessionStore.remove(returnUrlKey);
  if (returnUrl || !isUnasked || !isThisPage(homeUrl())) load(returnUrl);
}

function homeUrl() {
  const [, homeHost] = homeHosts.find(([domain]) => location.hostname.includes(domain)) ?? homeHosts[0] ?? [];
  return `${secureScheme}//${homeHost}/`;
}

const isThisPage = (url: string) => withoutFragment(url) === withoutFragment(location.href);

/** Without a URL that can be followed, the home page. */
function load(returnUrl?: string) {
  const url = returnUrl && isSafeUrl(returnUrl) ? returnUrl : homeUrl();
  // To a URL that differs only in its fragment, browsers scroll and load nothing.
  if (isThisPage(url)) location.reload();
  else location.replace(url);
}

function returnToNativeComponent() {
  const leave = () => {
    const host = urlContains(alternateSecurityHost) ? alternateSecurityHost : securityHost;
    location.href = `${secureScheme}//${host}/`;
  };
  const { sleepSubmit, sleepTime } = customConfig();
  if (!sleepSubmit && !readConfig().sleepSubmit) return leave();

  // Some apps copy their web view's cookies late, and only those that a page has written.
  const halfSleepMs = Math.floor(((Number(sleepTime) || defaultSleepSeconds) * 1000) / 2);
  setTimeout(() => {
    attempt(rewritePassCookie);
    setTimeout(leave, halfSleepMs);
  }, halfSleepMs);
}

function rewritePassCookie() {
  const pass = readCookie("x5sec");
  const expires = new Date(Date.now() + passLifetimeSeconds * 1000).toUTCString();
  if (pass) document.cookie = `x5sec=${pass};expires=${expires};path=/;max-age=${passLifetimeSeconds}`;
}
