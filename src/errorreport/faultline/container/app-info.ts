import { appToken, containerVersion } from "../../../shared/apps/app-token";

/** As far as the user agent names them. In a rule, "" matches anything and the versions are minimums. */
export type AppInfo = [system: string, appCode?: string, appVersion?: string, containerVersion?: string];

const firstVersionIndex = 2;

let cached: AppInfo | undefined;

export const isMacOsLike = () => /Mac OS X/i.test(navigator.userAgent);

/** The system, and which of the group's apps shows the page. */
export const appInfo = () => (cached ||= parseAppInfo(navigator.userAgent));

export function parseAppInfo(userAgent: string): AppInfo {
  const token = /Android|iPhone;|iPad;/.exec(userAgent);
  if (!token) return ["Other"];
  const system = token[0] === "Android" ? "Android" : "iOS";
  const app = appToken(userAgent);
  return app ? [system, app.name, app.version, containerVersion(userAgent)] : [system];
}

/** `["", "VNDQ", "10.16.10"]` is the marketplace's app from that version on, on any system. */
export function isMatchApp(rule: AppInfo, info = appInfo()) {
  return rule.every((wanted, index) => {
    const actual = info[index];
    if (!wanted) return true;
    if (!actual) return false;
    return index < firstVersionIndex ? actual === wanted : sortKey(actual) >= sortKey(wanted);
  });
}

/** 10.9.1.7 becomes 010.009.001. */
const sortKey = (version: string) =>
  version
    .split(".", 3)
    .map((part) => part.padStart(3, "0"))
    .join(".");
