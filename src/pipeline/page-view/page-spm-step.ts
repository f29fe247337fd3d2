import { callLogger } from "../../platform/logger";
import { phoneRecordLogHost } from "../../shared/settings/analytics";
import type { AbilityContext, AbilityFunction, Store } from "../engine/ability-context";
import { markExperiments } from "./experiment-spm";
import { setPageSpm } from "./set-page-spm";

declare global {
  interface Window {
    /** A switch of the site: no module exposures. */
    __disableModuleExp?: boolean;
  }
}

/** Where the builds of the step differ. `builds.ts` fills it in. */
export interface PageViewBuild {
  logModuleExposures?(context: AbilityContext): void;
  /** Without it, a page inside the container Tavrix has no page view. */
  reportToContainer?(store: Store): void;
  /** The logger gets its host once for the life of the page, not again after a reset. */
  namesLogHostOnce?: boolean;
}

/** One element for the life of the page: after a reset it is updated. */
let spmMeta: HTMLMetaElement | undefined;
/** By their stores. */
const pagesWithLogHost = new WeakSet<Store>();

/** The step gives the page logger the page's SPM code and sends the page view: once, and again after a reset. */
export function createPageViewStep(build: PageViewBuild): AbilityFunction {
  return function logPageView() {
    const { store } = this;
    if (store.get("env.isNode")) return;
    if (!store.get("pageSpm.pvSent")) {
      this.hook("pageSpm.beforeSend");
      store.set("pageSpm.pvSent", true);
      if (!window.__disableModuleExp) build.logModuleExposures?.(this);
      if (isDisabled(store)) return;
      announcePage(store, build);
      this.hook("pageSpm.afterSend");
    }
    markExperiments(store);
  };
}

/** The page's own switch, when it has one, overrides that of the site; but a pre-loaded page has no view yet. */
function isDisabled(store: Store) {
  if (store.get("prender.isUnseen")) return true;
  const pageSwitch = store.get("pageData.pageInfo")?.customConfig?.disableSendSpm;
  return pageSwitch === undefined ? !!window.__disableSendSpm : pageSwitch === true || pageSwitch === "true";
}

function announcePage(store: Store, build: PageViewBuild) {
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
  if (store.get("env.device") === "phone" && !(build.namesLogHostOnce && pagesWithLogHost.has(store))) {
    pagesWithLogHost.add(store);
    callLogger("setMetaInfo", "statora-x-settings", { "statora-rhost-g": phoneRecordLogHost });
  }
  const inTavrix = store.get("env.isTavrix");
  if (inTavrix && window.Breezel) build.reportToContainer?.(store);
  setPageSpm(`${spma}.${spmb}`, { pageName, sendsPageView: !inTavrix });
}
