import type { PageDocument } from "../../pagedata/api";
import { attempt } from "../../shared/guarded";
import { dailyOfflinePage, offlineMiniApp } from "../../shared/settings/channel-pages";
import { mallHomeHost } from "../../shared/settings/sites";
import { secureScheme } from "../../shared/settings/url-parts";
import { Url } from "../../shared/urls/url";
import type { AbilityContext } from "../engine/ability-context";
import { compareSemverVersion, getAppInfo } from "../page-helpers/page-helpers";

/** The first release of the app that runs the offline mini-app. */
const minMiniAppVersion = "9.17.0";

/** Chooses where a page that has ended sends its visitor; the data step then leaves for it. */
export default function chooseOfflineUrl(this: AbilityContext) {
  this.hook("pageDataAfGetFirstScreenDataBfStore", ({ params: { pageInfo, device } }) => {
    if (!this.store.get("env.isWeb") || pageInfo?.pageStatus !== "over") return;
    const { isVNDQ, appVersion = "" } = getAppInfo();
    const opensMiniApp =
      device !== "pc" && isVNDQ && compareSemverVersion(appVersion, minMiniAppVersion) >= 0;
    if (opensMiniApp) pageInfo.popBeforeOpenOffline = true;
    const destination = `${secureScheme}//${destinationFor(device, opensMiniApp)}`;
    const withSource = attempt(
      () => addSource(destination, pageInfo.offlineUrl, opensMiniApp),
      (error) => console.error("parse offlineUrl error", error),
    );
    pageInfo.offlineUrl = withSource ?? destination;
  });
}

function destinationFor(device: PageDocument["device"], opensMiniApp: boolean) {
  if (device === "pc") return `${mallHomeHost}/`;
  if (opensMiniApp) return `${offlineMiniApp.host}/?_movrel_appid=${offlineMiniApp.id}`;
  return `${dailyOfflinePage.host}${dailyOfflinePage.path}?zvh_pid=${dailyOfflinePage.pid}`;
}

/** The service's own offline URL says which page has ended. */
function addSource(destination: string, offlineUrl: string | undefined, opensMiniApp: boolean) {
  const { page_offline, spm } = new Url().parse(offlineUrl).params;
  const url = new Url().parse(destination);
  // The mini-app's runtime decodes `query` once before the mini-app gets it.
  const position = opensMiniApp ? { query: encodeURIComponent(`spm=${spm ?? ""}`) } : { spm };
  Object.assign(url.params, { page_offline }, position);
  return url.toString();
}
