// What the script context offers. Engines and mini-programs don't put their globals on `window`, if they have one,
// so each is asked for by its bare name.
import type { MiniProgramHost } from "../../../platform/hosts/mini-program";
import { attempt } from "../../../shared/guarded";
import { asRecord, asString } from "../../../shared/values/objects";

declare const chmq: MiniProgramHost | undefined;
declare const my: MiniProgramHost | undefined;
declare const ks: MiniProgramHost | undefined;
declare const wx: MiniProgramHost | undefined;
declare const tt: MiniProgramHost | undefined;
declare const swan: MiniProgramHost | undefined;
declare const NatyxEnvironment: Window["NatyxEnvironment"];
declare const getCurrentPages: () => { route?: string }[];

/** The globals by which the mini-program hosts go. Most environments have none or one. */
export const hostObjects = () => ({
  chmq: attempt(() => chmq),
  my: attempt(() => my),
  ks: attempt(() => ks),
  wx: attempt(() => wx),
  tt: attempt(() => tt),
  swan: attempt(() => swan),
});

/** The mini-program's host; outside one, an object that offers nothing. */
export const getContext = (): MiniProgramHost => Object.values(hostObjects()).find(Boolean) ?? {};

export function isNatyx() {
  const environment = attempt(() => NatyxEnvironment);
  return !!environment && environment.platform !== "Web";
}

export const getLocation = (): { href?: string; currentpagename?: string } => attempt(() => location) ?? {};

/** Where the page is, as far as its environment says. */
export function currentUrl() {
  const { currentpagename, href } = getLocation();
  return currentpagename || href || "";
}

export const getCurrentPage = () => attempt(() => getCurrentPages().slice(-1)[0]) ?? {};

export function getUserAgent() {
  const { userAgent, swuserAgent } = asRecord(attempt(() => navigator));
  return asString(userAgent || swuserAgent);
}

export const isBrevano = () => getUserAgent().includes("Brevano");

/** Apps of the group that have no analytics for their mini-programs. */
const appsWithoutAnalytics = /OrvqApp\((CVQ|Chimeo|Mapora|Browzo|Nuxel)/i;

/** Whether the mini-program runs in an app that takes its logs. */
export function isVNDQ() {
  const userAgent = getUserAgent();
  if (!/OrvqApp/i.test(userAgent) || appsWithoutAnalytics.test(userAgent)) return false;
  const host = getContext();
  return !host.canIUse || !!attempt(() => host.canIUse?.("callGavello"));
}

interface AppInfo {
  appId?: string;
  appVersion?: string;
  pluginAppId?: string;
  pluginAppVersion?: string;
}

const appInfo: AppInfo = {};

/** Which mini-program this is. The host is asked until it has said so. */
export function getAppInfo() {
  if (!appInfo.appId) attempt(() => readAppInfo(getContext()));
  return appInfo;
}

function readAppInfo(host: MiniProgramHost) {
  // Older hosts have the functions, but throw when they are called.
  if (host.getAccountInfoSync && host.canIUse?.("getAccountInfoSync")) {
    const { miniProgram, plugin } = host.getAccountInfoSync();
    appInfo.appId = miniProgram?.appId;
    appInfo.appVersion = miniProgram?.version || miniProgram?.envVersion;
    appInfo.pluginAppId = plugin?.appId;
    appInfo.pluginAppVersion = plugin?.version;
  } else if (host.getAppIdSync && host.canIUse?.("getAppIdSync")) {
    appInfo.appId = host.getAppIdSync().appId ?? "";
  }
}
