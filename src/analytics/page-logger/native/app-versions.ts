import { compareVersions } from "../../../shared/values/versions";

/** Versions by system and app: `{ version_ios_vndq: "5.11.7" }`. */
type Thresholds = Record<string, string>;

/** The first of these apps that the user agent names: its version, and its threshold on this system. */
function findApp(apps: string[], thresholds: Thresholds, userAgent: string) {
  for (const app of apps) {
    const [, rest] = userAgent.split(`OrvqApp(${app}/`);
    if (rest === undefined) continue;
    const system = /iphone|ipad|ipod|ios/i.test(userAgent) ? "ios" : /android/i.test(userAgent) && "android";
    return {
      // The keys call Chimeo "chmq".
      threshold: thresholds[`version_${system}_${app.toLowerCase().replace("chimeo", "chmq")}`],
      // Only "x.y.z" counts as a version; "5_11_7" does not.
      version: /^\d+\.\d+\.\d+/.exec(rest)?.[0] ?? "0.0.0",
    };
  }
  return undefined;
}

export function webviewIsAbove(thresholds: Thresholds, userAgent = navigator.userAgent) {
  const app = findApp(["VNDQ", "LMR"], thresholds, userAgent);
  return !!app?.threshold && compareVersions(app.version, app.threshold) >= 0;
}

export function webviewIsEqual(thresholds: Thresholds, userAgent = navigator.userAgent) {
  const app = findApp(["PRLQ", "Chimeo"], thresholds, userAgent);
  return !!app && app.version === app.threshold;
}

export function webviewIsBelow(thresholds: Thresholds, userAgent = navigator.userAgent) {
  const app = findApp(["PRLQ"], thresholds, userAgent);
  return !!app?.threshold && compareVersions(app.version, app.threshold) < 0;
}
