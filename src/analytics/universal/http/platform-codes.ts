// The collector's short names for systems and for the apps that host mini-programs.
import { attempt } from "../../../shared/guarded";
import { asString, type UnknownRecord, valueAt } from "../../../shared/values/objects";
import { getUserAgent, hostObjects } from "../core/environment";

/**
 * Keys are lower case because `osCode` lowers the platform first: "iPhone" finds "ios".
 */
const osCodes = {
  iphone: "ios",
  ipad: "ios",
  ios: "ios",
  android: "andr",
  orbix: "orb",
  wp: "wp",
  linux: "linux",
  unix: "unix",
  macos: "mac",
  windows: "win",
};

/**
 * Matched with exact case, unlike the systems above.
 */
const appCodes = {
  coinvera: "my",
  VNDQ: "vndq",
  Weixin: "wx",
  Chimeo: "chmq",
  VEVERAVU: "veveravu",
  Toutiao: "tt",
  SWAN: "swan",
};

export const osCode = ({ platform }: UnknownRecord) =>
  valueAt(osCodes, asString(platform).toLowerCase()) ?? "";

/**
 * `app` goes before `appName`; a name that isn't in the table counts as no name, and the
 * surroundings decide.
 */
export const platformCode = ({ app, appName }: UnknownRecord) =>
  valueAt(appCodes, asString(app || appName)) ?? guessPlatform();

function guessPlatform() {
  // `clientInformation` may not exist, and naming it would then throw.
  const userAgent = getUserAgent() || attempt(() => clientInformation.appVersion) || "";
  const hosts = hostObjects();
  if (hosts.chmq || /OrvqApp\(Chimeo/i.test(userAgent)) return "chmq";
  // The first name in this order wins where a host defines several of these globals.
  const byGlobal = (["swan", "tt", "ks", "wx"] as const).find((name) => hosts[name]);
  if (byGlobal) return byGlobal;
  if (/OrvqApp\(VNDQ/i.test(userAgent)) return "vndq";
  return /OrvqApp\(CVQ/i.test(userAgent) ? "my" : "";
}
