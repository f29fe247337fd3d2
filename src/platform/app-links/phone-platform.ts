import { compareVersions } from "../../shared/values/versions";

/** A dotted version that can be compared with others; `String(version)` gives it back. */
interface ComparableVersion extends Record<"gt" | "gte" | "lt" | "lte" | "eq", (other: string) => boolean> {
  toString(): string;
}

export const comparableVersion = (version: string): ComparableVersion => ({
  gt: (other) => compareVersions(version, other) > 0,
  gte: (other) => compareVersions(version, other) >= 0,
  lt: (other) => compareVersions(version, other) < 0,
  lte: (other) => compareVersions(version, other) <= 0,
  eq: (other) => compareVersions(version, other) === 0,
  toString: () => version,
});

interface PhonePlatform {
  platform: "iOS" | "Android" | "PC";
  isIOS: boolean;
  isAndroid: boolean;
  isPC: boolean;
  /** Also an iPod. */
  isIPhone: boolean;
  isIPad: boolean;
  /** Safari itself on iOS: neither another browser nor an app's web view. */
  isSafari: boolean;
  /** "0.0.0" on a PC; empty on a phone that doesn't name it. */
  systemVersion: string;
}

/** What decides how an app can be opened. */
export function detectPlatform(userAgent = navigator.userAgent): PhonePlatform {
  const ios = /ip[honead]{2,4}(?:.*os (\w+) like mac|; opera)/i.exec(userAgent);
  const isAndroid = /Android|Adr/.test(userAgent);
  const appleDevice = /iPhone|iPad|iPod/i.exec(userAgent)?.[0];
  let systemVersion = "0.0.0";
  if (ios) systemVersion = (ios[1] ?? "").replace(/_/g, ".");
  else if (isAndroid) systemVersion = /Android[ /]([\d.]+)/i.exec(userAgent)?.[1] ?? "";
  return {
    platform: ios ? "iOS" : isAndroid ? "Android" : "PC",
    isIOS: !!ios,
    isAndroid,
    isPC: !ios && !isAndroid,
    isIPhone: appleDevice === "iPhone" || appleDevice === "iPod",
    isIPad: appleDevice === "iPad",
    isSafari:
      /(iPhone|iPad|iPod).*Safari\/[\d.]+$/.test(userAgent) &&
      /Version\/[\d.]+/.test(userAgent) &&
      !/Chrome/i.test(userAgent),
    systemVersion,
  };
}
