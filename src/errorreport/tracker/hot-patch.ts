import type { ErrorTracker } from "../../platform/contracts/error-tracker";
import { attempt } from "../../shared/guarded";
import { assetsHost } from "../../shared/settings/cdn";
import { trackerPatchIntegrity, trackerPatchPath } from "../../shared/settings/error-reporting";
import { localStore } from "../../shared/storage";

declare global {
  interface Window {
    /** How the patch reaches the instance that asked for it. */
    __trackerPatch?(): ErrorTracker;
  }
}

const stampKey = "__tracker_patch__";
const stampTtlMs = 12 * 60 * 60_000;

/** Loads the pinned patch script, once a page. */
export function loadHotPatch(tracker: ErrorTracker) {
  if (window.__trackerPatch || !trackerPatchPath || !trackerPatchIntegrity) return;
  window.__trackerPatch = () => tracker;
  const script = Object.assign(document.createElement("script"), {
    id: "tracker-patch",
    async: true,
    crossOrigin: "anonymous",
    integrity: trackerPatchIntegrity,
    src: `//${assetsHost}${trackerPatchPath}?${cacheStamp()}`,
  });
  (document.head || document.body).append(script);
}

/** Lets the browser's cache serve the patch for half a day. */
function cacheStamp() {
  if (!attempt(() => window.localStorage)) return Math.random();
  const now = Date.now();
  const stored = Number(localStore.get(stampKey));
  if (now - stored < stampTtlMs) return stored;
  localStore.set(stampKey, String(now));
  return now;
}
