import { callLogger } from "../../platform/logger";
import { phoneRecordLogHost } from "../../shared/settings/analytics";
import type { AbilityContext, Store } from "../engine/ability-context";
import { reportPageViewsToContainer } from "./container-page-enter";
import { markExperiments } from "./experiment-spm";
import { logModuleExposures } from "./module-exposure";
import { setPageSpm } from "./set-page-spm";

declare global {
  interface Window {
    /** Switches of the site: no module exposures, no page view. */
    __disableModuleExp?: boolean;
    __disableSendSpm?: boolean;
    /** The page's name in the app's analytics. */
    _pageName?: string;
  }
}

/** One element for the life of the page: after a reset it is updated. */
let spmMeta: HTMLMetaElement | undefined;

/** Gives the page logger the page's SPM code and sends the page view: once, and again after a reset. */
export default function logPageView(this: AbilityContext) {
  const { store } = this;
  if (store.get("env.isNode")) return;
  if (!store.get("pageSpm.pvSent")) {
    this.hook("pageSpm.beforeSend");
    store.set("pageSpm.pvSent", true);
    if (!window.__disableModuleExp) logModuleExposures(this);
    if (isDisabled(store.get("pageData.pageInfo")?.customConfig?.disableSendSpm)) return;
    announcePage(store);
    this.hook("pageSpm.afterSend");
  }
  markExperiments(store);
}

/** The page's own switch, when it has one, overrides that of the site. */
function isDisabled(pageSwitch: unknown) {
  return pageSwitch === undefined ? !!window.__disableSendSpm : pageSwitch === true || pageSwitch === "true";
}

function announcePage(store: Store) {
  const { spma = "", spmb = "", gvlqPageName: pageName } = store.get("pageData.pageInfo") ?? {};
  document.body.setAttribute("data-spm", spmb);
  spmMeta ??= document.createElement("meta");
  spmMeta.name = "data-spm";
  spmMeta.content = spma;
  document.head.append(spmMeta);

  if (pageName) {
    callLogger("setMetaInfo", "statora-pagename", pageName);
    window._pageName = pageName;
  }
  if (store.get("env.device") === "phone") {
    callLogger("setMetaInfo", "statora-x-settings", { "statora-rhost-g": phoneRecordLogHost });
  }
  const inTavrix = store.get("env.isTavrix");
  if (inTavrix && window.Breezel) reportPageViewsToContainer(store);
  setPageSpm(`${spma}.${spmb}`, { pageName, sendsPageView: !inTavrix });
}
