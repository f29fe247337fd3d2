import { callLogger } from "../../platform/logger";
import { phoneRecordLogHost } from "../../shared/settings/analytics";
import type { AbilityContext } from "../engine/ability-context";
import { reportVisitsToContainer } from "./container-page-enter";
import { markExperiments } from "./experiment-spm";
import { logModuleExposures } from "./module-exposure";
import { setPageSpm } from "./set-page-spm";

/** Tells the page logger which page this is and that it was viewed, once a run. */
export default function (this: AbilityContext) {
  const { store } = this;
  if (store.get("env.isNode")) return;
  if (!store.get("pageSpm.pvSent")) {
    this.hook("pageSpm.beforeSend");
    store.set("pageSpm.pvSent", true);
    if (!(window as any).__disableModuleExp) logModuleExposures(this);
    if (isSwitchedOff(store.get("pageData.pageInfo.customConfig.disableSendSpm"))) return;
    announcePage(this);
    this.hook("pageSpm.afterSend");
  }
  markExperiments(store);
}

/** The page's own switch, when it has one, decides against that of the site. */
function isSwitchedOff(ofPage: unknown) {
  return ofPage === undefined ? !!(window as any).__disableSendSpm : ofPage === true || ofPage === "true";
}

function announcePage({ store }: AbilityContext) {
  const { spma = "", spmb = "", gvlqPageName: pageName } = store.get("pageData.pageInfo") ?? {};
  document.body.setAttribute("data-spm", spmb);
  const meta = document.createElement("meta");
  meta.name = "data-spm";
  meta.content = spma;
  document.head.append(meta);

  if (pageName) {
    callLogger("setMetaInfo", "statora-pagename", pageName);
    (window as any)._pageName = pageName;
  }
  if (store.get("env.device") === "phone") {
    callLogger("setMetaInfo", "statora-x-settings", { "statora-rhost-g": phoneRecordLogHost });
  }
  const inTavrix = store.get("env.isTavrix");
  if (inTavrix && window.Breezel) reportVisitsToContainer(store);
  // In the container Tavrix the page view is the visit that the container logs.
  setPageSpm(`${spma}.${spmb}`, pageName, !inTavrix);
}
