/*
 * Fetches the site's promotion texts and picks the notification dialog's options for one scene.
 * The first good response is kept on `window` and serves later calls on the page.
 */
import { drainageLocationAppKey } from "../../../shared/settings/b2b";
import { asRecord, isObject, valueAt } from "../../../shared/values/objects";
import { toQuery } from "../../common/pairs";
import { visitorInfo } from "../../common/visitor-info";
import { siteOrigin } from "../context";
import type { NotificationDialogOptions } from "../widgets/notification-dialog";

/** What the site wants to say in each place of promotion. A page asks until it has one good response. */
async function fetchDrainageLocation(getCrossInfo = false, isAbTest = false, morePairs?: object) {
  // The kept response is returned whatever the arguments, so they matter only until one request
  // has succeeded.
  if (window.__DownloadCooConfig) return window.__DownloadCooConfig;
  // `morePairs` can override the three keys above it, but not those below. A language such as
  // "en_US" is sent as "en".
  const query = toQuery({
    new: 1,
    ab_test: isAbTest,
    isMock: 0,
    ...morePairs,
    getCrossInfo,
    appName: "wap2",
    referer: document.referrer,
    entryUrl: location.href,
    appKey: drainageLocationAppKey,
    language: visitorInfo.getLanguage().split("_")[0],
  });
  const response = await fetch(`${siteOrigin()}/openservice/drainageLocationService?${query}`, {
    headers: { "Content-Type": "application/json" },
  });
  const locations = asRecord(await response.json());
  // Throws before storing, so a later call asks again.
  if (locations.code !== 200) throw "";
  window.__DownloadCooConfig = locations;
  return locations;
}

export async function fetchDialogOptions(scene: string): Promise<NotificationDialogOptions | undefined> {
  const options = valueAt(await fetchDrainageLocation(), "data", "resultMap", "push_notification", scene);
  return isObject(options) ? options : undefined;
}
