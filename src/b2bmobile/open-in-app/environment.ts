import { comparableVersion, detectPlatform } from "../../platform/app-links/phone-platform";
import { asRecord } from "../../shared/values/objects";
import { capturePage, page } from "../common/page";

const minIphoneXHeight = 812;

function readEnvironment() {
  const ua = navigator.userAgent;
  const { systemVersion, ...platform } = detectPlatform(ua);
  capturePage(platform);
  return {
    ua,
    ...platform,
    v: comparableVersion(systemVersion || "0.0.0"),
    isIphoneX: /iphone/i.test(ua) && screen.height >= minIphoneXHeight,
    isHuawei: platform.isAndroid && /HuaweiBrowser|HuaweiPPS/i.test(ua),
    spmA: page.spmA,
    spmB: page.spmB,
    spmAB: page.pageSpmKey,
    netWorkType: asRecord(asRecord(navigator).connection).effectiveType,
  };
}

/** Device and page as they were when the library loaded. */
export let gourdEnv: ReturnType<typeof readEnvironment>;

export function captureEnvironment() {
  gourdEnv = readEnvironment();
}
