import { readCookie } from "../../shared/cookies";
import { attempt } from "../../shared/guarded";
import { secureScheme } from "../../shared/settings/url-parts";
import { alternateSecurityHost, homeHosts, securityHost } from "../../shared/settings/verification";
import { localStore, sessionStore } from "../../shared/storage";
import { navigate } from "../../shared/urls/safe-url";
import { customConfig, readConfig } from "../page/config";
import { environment, isInFrame, isOnVerificationCdn } from "../page/environment";
import { endpointMarker, urlContains } from "../page-url";
import { announcePass } from "./frame-messages";
import { hasMiniProgramHost, returnToMiniProgram } from "./mini-program";

const returnUrlKey = "x5referer";
const returnAtOnceKey = "closeReturn";
const defaultSleepSeconds = 2;
const passLifetimeSeconds = 1800;

const onStorageError = (error: unknown) => console.log("err", error);

/** Ends the page and hands the visitor back. `transport` is the request that brought the pass, if any did. */
export function close(transport?: XMLHttpRequest) {
  if (isInFrame() && (urlContains(endpointMarker) || isOnVerificationCdn())) announcePass();
  else if (environment().isInNativeSdk) returnToNativeComponent();
  else if (hasMiniProgramHost()) returnToMiniProgram(transport);
  else returnInBrowser();
}

/** A page that stands in place of a protected one has that page's URL. */
export function rememberReturnUrl() {
  if (!urlContains(endpointMarker)) sessionStore.set(returnUrlKey, location.href, onStorageError);
}

export function initReferrer() {
  if (!localStore.get(returnAtOnceKey, onStorageError)) return rememberReturnUrl();
  localStore.remove(returnAtOnceKey, onStorageError);
  goTo(sessionStore.get(returnUrlKey, onStorageError));
}

function returnInBrowser() {
  const returnUrl = sessionStore.get(returnUrlKey);
  sessionStore.remove(returnUrlKey);
  if (returnUrl === location.href) location.reload();
  else goTo(returnUrl);
}

function goTo(returnUrl?: string) {
  if (returnUrl && navigate(returnUrl, { replace: true })) return;
  const [, homeHost] = homeHosts.find(([domain]) => location.host.includes(domain)) ?? homeHosts[0] ?? [];
  location.replace(`${secureScheme}//${homeHost}/`);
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
