/*
 * Measures the page load in two stages. Once the page has loaded, the navigation's timings are
 * logged as an entry through the SDK; if the setting allows it, a sample of slow loads uploads its
 * performance entries five seconds later. Each stage reads the settings when it runs, so the page
 * can still set them until then.
 */
import { whenLoaded } from "../../../shared/async/page-ready";
import { attempt } from "../../../shared/guarded";
import { withoutSecrets } from "../../../shared/reporting/credential-removal";
import { navigationEntry } from "../../../shared/reporting/navigation-timings";
import { resourceTimingLogHost } from "../../../shared/settings/cloud";
import type { UnknownRecord } from "../../../shared/values/objects";
import { encodeText } from "../../../shared/values/text-encoding";
import { postLogs, trackUrl } from "../../log-store/track-request";
import type { ExperienceSdk } from "../core/contract";
import { logQuietly } from "../core/sdk";

const uploadDelayMs = 5000;
const defaultUploadRate = 0.01;
const defaultSlowLoadMs = 8000;
const maxUploadedEntries = 200;

/** Logs the "perf" entry after the page has loaded; a sample of slow pages also uploads its resource timings. */
export function watchNavigationTiming(sdk: ExperienceSdk) {
  // The timeout lets the load handlers finish; until then `loadEventEnd` is 0.
  whenLoaded(() =>
    setTimeout(() => {
      logQuietly(sdk, "perf", timingFields);
      if (!sdk.getConfig("plugin_perf_enableResourceTiming")) return;
      setTimeout(() => attempt(() => uploadResourceTimings(sdk)), uploadDelayMs);
    }),
  );
}

function timingFields() {
  const entry = navigationEntry();
  const fields: UnknownRecord = {};
  if (entry) {
    const { entryType, initiatorType, name, ...attributes }: UnknownRecord = entry.toJSON();
    for (const [attribute, value] of Object.entries(attributes)) {
      // Zeros and empty values are left out, and numbers become text with two decimals: 12.3456 is
      // "12.35".
      if (typeof value === "number" && value) fields[attribute] = value.toFixed(2);
      else if ((typeof value === "string" || Array.isArray(value)) && value.length) fields[attribute] = value;
    }
  } else {
    // The older interface gives times since 1970, with 0 for what didn't happen. They become
    // offsets like those of the newer one: a start at 1000 and a mark at 1250 give 250.
    const { timing } = performance;
    for (const [mark, time] of Object.entries<number>(timing.toJSON())) {
      if (time > 0) fields[mark] = Math.max(time - timing.navigationStart, 0);
    }
  }
  return fields;
}

function uploadResourceTimings(sdk: ExperienceSdk) {
  const {
    pid,
    pv_id,
    plugin_perf_resourceTimingSampling: rate = defaultUploadRate,
    plugin_perf_resourceTimingThreshhold: slowLoadMs = defaultSlowLoadMs,
  } = sdk.getConfig();
  // Only the difference is used, so it doesn't matter that one source counts from the navigation
  // and the other from 1970.
  const { loadEventStart, fetchStart } = navigationEntry() ?? performance.timing;
  // A rate of 0.01 takes about one load in a hundred, 1 takes each and 0 none. With the default
  // limit, a load of 7999 ms is skipped and one of 8000 ms qualifies.
  if (Math.random() >= Number(rate) || loadEventStart - fetchStart < Number(slowLoadMs) || !pid || !pv_id)
    return;
  const entries = performance.getEntries().slice(0, maxUploadedEntries);
  if (!entries.length) return;
  // The URLs of API calls are among them.
  const resource = encodeText(withoutSecrets(JSON.stringify(entries)));
  // Bypasses `sdk.log` and so the batcher's length limit. The name `pv_id` ties the upload to the
  // records of the same page view.
  postLogs(trackUrl(resourceTimingLogHost, "vuz-resourcetiming"), "resourcetiming", [
    { pid, name: pv_id, resource },
  ]);
}
