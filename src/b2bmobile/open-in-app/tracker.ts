/*
 * Turns the lifecycle events of an app-opening attempt into console lines and usage records, and
 * gives the widgets helpers to record their own steps. Records from the plugin's handlers and from
 * the helpers all go through `recordEvoke`, which adds the facts common to them and picks the log
 * key. The plugin itself keeps no state: the click id and the bucket are read anew for each
 * record.
 */
import { detectPlatform } from "../../platform/app-links/phone-platform";
import { encodeText } from "../../shared/values/text-encoding";
import { sendAdPixel } from "../app-links/ad-pixel";
import { downloadLogKey, footerLogKey, recordIfLoaded } from "../common/log";
import { deviceName, pageIdOr } from "../common/page";
import { strategyBucket } from "./config";
import { buildDynamicLink, joinOrBlank } from "./links";
import type { AndroidInstallType, EvokeAttempt, Gourd, InstallAttempt, Plugin } from "./types";

interface EvokeRecord {
  key?: string;
  module?: string;
  action: string;
  ck?: string;
  /** Goes in as it is: the caller encodes. */
  extra?: unknown;
  bucket?: string;
}

/**
 * The defaults apply to `undefined` alone, so a caller may pass on an optional `module` unchecked
 * and still get "msiteCross".
 */
export function recordEvoke(
  gourd: Gourd,
  { key = footerLogKey, module = "msiteCross", action, ck, extra, bucket }: EvokeRecord,
) {
  const pairs = {
    module,
    action,
    ck,
    extra,
    bucket: bucket || strategyBucket(),
    device: deviceName(detectPlatform(navigator.userAgent).isAndroid),
    // The same for every visitor; the reports count on it.
    countryId: "zh-cn",
    pageid: pageIdOr(gourd.getMergeConfig().uuid),
    isNewSDK: true,
  };
  recordIfLoaded(key, joinOrBlank(pairs));
}

/** What has become of an entry point's offer to open a link. */
export const recordOffer = (gourd: Gourd, action: string, ck: string | undefined, link = "") =>
  recordEvoke(gourd, { key: downloadLogKey, action, ck, extra: encodeText(link) });

/** The reports name a store step differently at its end than at its start. */
const successNames: Record<AndroidInstallType | "appStore", string> = {
  appStore: "appStore",
  googlePlaySchema: "googleSchema",
  androidPlaySchema: "schema",
  androidAppLink: "applink",
};

function trackEvoke(gourd: Gourd, ck: string | undefined) {
  // Only the automatic entry point is timed. With a start stamp of 1000 and a clock at 1350 the
  // record carries 350; without a stamp it carries "".
  if (ck === "wap_auto_evoke") {
    const elapsedMs = window.__BB_time1 ? Date.now() - window.__BB_time1 : "";
    console.log("evokeTime-new", elapsedMs);
    recordEvoke(gourd, { key: downloadLogKey, action: "evokeTime", ck, extra: elapsedMs });
  }
  sendAdPixel(false, ck);
}

/** Turns the lifecycle into console lines and records. */
export const tracker: Plugin = (gourd, page) => {
  const { on } = gourd;
  const recordAttempt = (action: string, { ck, targetUrl }: EvokeAttempt | InstallAttempt, module?: string) =>
    recordEvoke(gourd, { module, action, ck, extra: encodeText(targetUrl) });

  on("start", () => console.log("evoke-lifecycle ===== start"));
  for (const name of ["ready", "evoke", "evokeSuccess", "evokeFail"] as const) {
    on(name, (payload) => console.log(`evoke-lifecycle ===== ${name}`, payload));
  }
  for (const name of ["install", "beforeInstall", "installSuccess", "installFail"] as const) {
    on(name, (payload) => console.log(`install-lifecycle ===== ${name}`, payload));
  }

  on("evoke", (attempt) => {
    trackEvoke(gourd, attempt.ck);
    recordAttempt("wakeupStart", attempt);
  });
  on("evokeSuccess", (attempt) => recordAttempt("wakeupSuccess", attempt));
  on("evokeFail", (attempt) => recordAttempt("wakeupFail", attempt));
  // The jump to the store may unload the page, and `keepalive` lets the request outlive it. The
  // answer is of no use here, so a failure is swallowed rather than left as an unhandled
  // rejection.
  on("beforeInstall", ({ targetUrl = "", ck }) => {
    // Lets the app find the click after its installation.
    fetch(buildDynamicLink(page, gourd.getMergeConfig(), targetUrl, ck), {
      mode: "no-cors",
      keepalive: true,
    }).catch(() => {});
  });
  // A step without an Android type counts as the App Store. A Google Play step starts as
  // "gotoMarket-googlePlaySchemaStart" and ends as "gotoMarket-googleSchemaSuccess", so the two
  // names can't be matched by swapping the suffix.
  on("install", (step) =>
    recordAttempt(`gotoMarket-${step.androidInstallType ?? "appStore"}Start`, step, "gotoMarket"),
  );
  on("installSuccess", (step) =>
    recordAttempt(`gotoMarket-${successNames[step.androidInstallType ?? "appStore"]}Success`, step),
  );
  on("installFail", (step) =>
    recordAttempt(step.isAndroid ? "install-androidFail" : "install-iosFail", step),
  );
};
