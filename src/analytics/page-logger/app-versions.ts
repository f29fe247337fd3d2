import { appToken } from "../../shared/app-token";
import { compareVersions } from "../../shared/versions";

/** Versions by system and app: `{ version_ios_vndq: "5.11.7" }`. */
type Thresholds = Record<string, string>;

/** The app's version in a user agent, and the threshold for this system and app, if there is one. */
function versions(thresholds: Thresholds, userAgent: string) {
  const { name, version } = appToken(userAgent) ?? { name: "", version: "" };
  const system = /iphone|ipad|ipod|ios/i.test(userAgent)
    ? "ios"
    : /android/i.test(userAgent)
      ? "android"
      : "";
  const app = name.toLowerCase().replace("chimeo", "chmq");
  return {
    threshold: thresholds[`version_${system}_${app}`],
    // Versions are only told in three numbers and points.
    version: version.split(".").length > 2 ? version : "0.0.0",
  };
}

export function webviewIsAbove(thresholds: Thresholds, userAgent = navigator.userAgent) {
  const { threshold, version } = versions(thresholds, userAgent);
  return !!threshold && compareVersions(version, threshold) >= 0;
}

export function webviewIsEqual(thresholds: Thresholds, userAgent = navigator.userAgent) {
  const { threshold, version } = versions(thresholds, userAgent);
  return version === threshold;
}

export function webviewIsBelow(thresholds: Thresholds, userAgent = navigator.userAgent) {
  const { threshold, version } = versions(thresholds, userAgent);
  return !!threshold && compareVersions(version, threshold) < 0;
}
