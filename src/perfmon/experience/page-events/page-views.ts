import { whenOpened } from "../../../shared/async/page-ready";
import { whenUnloading } from "../../../shared/departure";
import { asRecord } from "../../../shared/values/objects";
import type { ExperienceSdk, Settings } from "../core/contract";
import { logQuietly } from "../core/sdk";

/** Leaves the page's next script the time to configure the SDK. */
const pageViewDelayMs = 10;

const pageFields = () => ({ p1: window.top !== window.self, p2: document.referrer.split("?")[0] });

export function watchPageViews(sdk: ExperienceSdk) {
  const { autoPV = true, autoLeave = true } = asRecord(sdk.getConfig("plugin_pv"));
  if (autoPV) setTimeout(() => whenOpened(() => logQuietly(sdk, "pv", pageFields)), pageViewDelayMs);
  if (autoLeave) {
    let isLogged = false;
    whenUnloading(({ type }) => {
      const isAnnounced = type === "beforeunload";
      if (isAnnounced || !isLogged) logQuietly(sdk, "leave", pageFields);
      isLogged = isAnnounced;
    });
  }
}

/** Logs a page view under further settings. Every switch but the first gets a new page-view id. */
export type PageSwitch = (settings?: Settings) => void;

export function createPageSwitch(sdk: ExperienceSdk): PageSwitch {
  let isFirst = true;
  return (settings) => {
    if (!isFirst) sdk.updatePVID();
    isFirst = false;
    if (settings) sdk.setConfig(settings);
    logQuietly(sdk, "pv", pageFields);
  };
}
