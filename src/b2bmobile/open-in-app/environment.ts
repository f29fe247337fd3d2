/*
 * Joins what the user agent tells about the device with what the page tells about itself, in one
 * snapshot that link building and the install steps share. Later changes to the page don't reach
 * it.
 */
import { comparableVersion, detectPlatform } from "../../platform/app-links/phone-platform";
import { asRecord } from "../../shared/values/objects";
import { readPage } from "../common/page";

/**
 * In CSS pixels, and inclusive: a height of 812 counts.
 */
const minIphoneXHeight = 812;

/** Device and page as they are now, while the library loads. */
export function readEnvironment() {
  const ua = navigator.userAgent;
  const { systemVersion, ...platform } = detectPlatform(ua);
  const page = readPage(platform.isAndroid);
  return {
    ...page,
    ua,
    ...platform,
    v: comparableVersion(systemVersion || "0.0.0"),
    isIphoneX: /iphone/i.test(ua) && screen.height >= minIphoneXHeight,
    isHuawei: platform.isAndroid && /HuaweiBrowser|HuaweiPPS/i.test(ua),
    spmAB: page.pageSpmKey,
    netWorkType: asRecord(asRecord(navigator).connection).effectiveType,
  };
}

export type GourdEnv = ReturnType<typeof readEnvironment>;
