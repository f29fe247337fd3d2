import { attempt } from "../../shared/guarded";
import { preReleaseBuilderHost } from "../../shared/settings/channel-pages";
import { pushTubeError } from "../shared/tube-error";

/** How far a pre-loaded page has come. */
interface PrerenderStatus {
  /** It was rendered before the visitor opened it. */
  dom?: boolean;
  /** Its URL at that time. */
  pre_url?: string;
  /** The app knows that it can be shown. */
  ready?: boolean;
  attached?: boolean;
  snapSaved?: boolean;
}

declare global {
  interface Window {
    __prerender?: PrerenderStatus;
    /** When the visitor opened the pre-loaded page, in epoch milliseconds. */
    attachStartTime?: number;
  }
}

export function setStatus(changes: PrerenderStatus) {
  window.__prerender = { ...window.__prerender, ...changes };
}

/** While tracking is off, no rows are held back either. */
export function switchTracking(isOn: boolean) {
  window.__disableTrackerExp = window.__disableSendSpm = window.__disableModuleExp = !isOn;
  window.__ignoreFirstScreenLimit = !isOn;
  if (isOn) attempt(() => window.Faultline2?.setMode?.("normal"), console.error);
}

/** A developer can go through the pre-load without an app. */
export const isMocked = () => location.href.includes("mock_prender=true");

export function debug(...details: unknown[]) {
  const isOn = /(prender|csrsnap)_debug=1/.test(location.href) || location.host === preReleaseBuilderHost;
  if (isOn) console.log("[prender]", ...details);
}

export function report(what: "get-snap-err" | "render" | "bzq-err", message: string, data?: unknown[]) {
  pushTubeError({ code: `tubes_prender-ability_${what}`, message, ...(data && { data }) });
}
