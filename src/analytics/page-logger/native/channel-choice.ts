import { setting } from "../core/meta-info";
import { tallyx } from "../core/state";
import { webviewIsAbove } from "./app-versions";

/** How a container says that it takes logs natively: by the marker, or by the native flag with a version. */
const nativeContainer = / S2G\/x| NativeLog\/\d/;
const singleSendApps = /OrvqApp\((?:ZOZA|ZIVI|Chimeo|PRLQ|DEZE)\/[\d._]+/i;

// The marketplace's and the mall's apps learnt it with these versions.
const singleSendSince = {
  version_ios_vndq: "5.11.7",
  version_android_vndq: "5.11.7",
  version_ios_lmr: "5.24.1",
  version_android_lmr: "5.24.1",
};
const secondChannelSince = {
  version_ios_vndq: "6.6.0",
  version_android_vndq: "6.6.2",
  version_ios_lmr: "5.28.0",
  version_android_lmr: "5.32.0",
};

const eventIds = { exposure: "2201", click: "2101", other: "19999" };

/** The first-screen timing always goes over the network. */
const firstScreenLogkey = "/fsp.1.1";

const isAlwaysNative = (userAgent: string) =>
  nativeContainer.test(userAgent) || singleSendApps.test(userAgent);

/** Single-send mode: the app takes all logs natively, and nothing goes over the network. */
export const isSingleUaVersion = (userAgent = navigator.userAgent) =>
  isAlwaysNative(userAgent) || webviewIsAbove(singleSendSince, userAgent);

export const isSingleSendLog = (logkey: string, userAgent?: string) =>
  !!logkey && logkey !== firstScreenLogkey && isSingleUaVersion(userAgent);

/** True when logs take the second of the two native channels. */
export function isToGVLQ2(userAgent = navigator.userAgent) {
  const registered = tallyx.statoraLogChannel;
  if (registered && registered.bridgeName !== "OrvqKQZBridge") return !!registered.toGVLQ2;
  return (
    webviewIsAbove(secondChannelSince, userAgent) ||
    isAlwaysNative(userAgent) ||
    ["2", "toGVLQ2HC"].includes(String(setting("statora-toGVLQ")))
  );
}

/** The app's event id for a record. Outside single-send mode every record counts as a click. */
export function functype(gmkey: string | undefined, isSingle: boolean) {
  const kind = String(gmkey).toUpperCase();
  if (!isSingle || kind === "CLK") return eventIds.click;
  return kind === "EXP" ? eventIds.exposure : eventIds.other;
}
