import { webviewIsAbove } from "./app-versions";
import { type Params, state, tallyx } from "./logger";
import { objectSetting, setting } from "./meta-info";

interface Channel {
  isAvailable: boolean;
  toGVLQ2(data: Params, success: () => void, failure: (message: unknown) => void, timeout: number): void;
}

/** What the plugin of an app's container puts on `tallyx`. */
interface ContainerPlugin {
  /** Channels to the app's own log. */
  statoraToGVLQ?: { toGVLQ?: Channel; toGVLQ2?: Channel; togvlqflag?: string };
  /** A logger of the container, which knows the channel that it wants. */
  statoraLogChannel?: { bridgeName?: string; toGVLQ2?: boolean };
}

const plugin = tallyx as ContainerPlugin;
const nativeVersion = "v20211118";
const nativeApps = /OrvqApp\((?:ZOZA|ZIVI|Chimeo|PRLQ|DEZE)\/[\d._]+/i;

export const hasLogChannel = () => !!plugin.statoraLogChannel;

/** Does the app take all logs natively, so that nothing goes over the network? */
export function isSingleUaVersion(userAgent = navigator.userAgent) {
  if (userAgent.includes(" S2G/x")) return true;
  const [vndq, lmr] = ["5.11.7", "5.24.1"];
  const least = {
    version_ios_vndq: vndq,
    version_android_vndq: vndq,
    version_ios_lmr: lmr,
    version_android_lmr: lmr,
  };
  return nativeApps.test(userAgent) || webviewIsAbove(least, userAgent);
}

export const isSingleSendLog = (logkey: string, userAgent?: string) =>
  !!logkey && logkey !== "/fsp.1.1" && isSingleUaVersion(userAgent);

/** The second of the two native channels? */
export function isToGVLQ2(userAgent = navigator.userAgent) {
  const { statoraLogChannel } = plugin;
  if (statoraLogChannel && statoraLogChannel.bridgeName !== "OrvqKQZBridge")
    return !!statoraLogChannel.toGVLQ2;
  return (
    webviewIsAbove(
      {
        version_ios_vndq: "6.6.0",
        version_ios_lmr: "5.28.0",
        version_android_vndq: "6.6.2",
        version_android_lmr: "5.32.0",
      },
      userAgent,
    ) ||
    userAgent.includes(" S2G/x") ||
    ["2", "toGVLQ2HC"].includes(String(setting("statora-toGVLQ"))) ||
    nativeApps.test(userAgent)
  );
}

/** The app's number for what happened; outside the apps that take all logs natively everything is a click. */
export function functype(gmkey: string | undefined, isSingle: boolean) {
  const ids: Record<string, string> = { EXP: "2201", CLK: "2101" };
  return isSingle ? (ids[String(gmkey).toUpperCase()] ?? "19999") : "2101";
}

/** Hands a log to the app, if there is a way; `done` is called in any case. */
export function sendNatively(data: Params, done: () => void, failed?: (error: unknown) => void) {
  const channels = plugin.statoraToGVLQ;
  if (!channels) return done();
  const name = isToGVLQ2() ? "toGVLQ2" : "toGVLQ";
  const channel = channels[name];
  if (typeof channel?.toGVLQ2 !== "function" || !channel.isAvailable) return done();
  channels.togvlqflag = name;
  let hasEnded = false;
  const end = () => {
    if (hasEnded) return;
    hasEnded = true;
    clearTimeout(timer);
    done();
  };
  // An app that answers neither way doesn't hold anything up for good.
  const timer = setTimeout(end, 5500);
  try {
    const { spm_cnt, spm_url, spm_pre } = state.spm;
    const position = { "spm-cnt": spm_cnt, "spm-url": spm_url, "spm-pre": spm_pre };
    const gvlqparam = objectSetting("statora-gvlqparam");
    channel.toGVLQ2({ ...data, ...position, gvlqparam, toGVLQVersion: nativeVersion }, end, end, 2000);
  } catch (error) {
    failed?.(error);
    end();
  }
}
