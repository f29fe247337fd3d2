import { compareVersions } from "../../shared/versions";

/** Versions by system and app: `{ version_ios_vndq: "5.11.7" }`. */
type Thresholds = Record<string, string>;

/** Of these apps the one that the user agent names, with its version and the threshold for it on this system. */
function find(apps: string[], thresholds: Thresholds, userAgent: string) {
  for (const app of apps) {
    const [, rest] = userAgent.split(`OrvqApp(${app}/`);
    if (rest === undefined) continue;
    const system = /iphone|ipad|ipod|ios/i.test(userAgent) ? "ios" : /android/i.test(userAgent) && "android";
    return {
      threshold: thresholds[`version_${system}_${app.toLowerCase().replace("chimeo", "chmq")}`],
      // Versions are only told in three numbers and points.
      version: /^\d+\.\d+\.\d+/.exec(rest)?.[0] ?? "0.0.0",
    };
  }
  return undefined;
}

export function webviewIsAbove(thresholds: Thresholds, userAgent = navigator.userAgent) {
  const app = find(["VNDQ", "LMR"], thresholds, userAgent);
  return !!app?.threshold && compareVersions(app.version, app.threshold) >= 0;
}

export function webviewIsEqual(thresholds: Thresholds, userAgent = navigator.userAgent) {
  const app = find(["PRLQ", "Chimeo"], thresholds, userAgent);
  return !!app && app.version === app.threshold;
}

export function webviewIsBelow(thresholds: Thresholds, userAgent = navigator.userAgent) {
  const app = find(["PRLQ"], thresholds, userAgent);
  return !!app?.threshold && compareVersions(app.version, app.threshold) < 0;
}
