import { whenContainerReady } from "../../shared/apps/container-ready";
import { whenLoaded } from "../../shared/async/page-ready";

/** The navigation timing is complete only after the `load` listeners have run. */
const settleMs = 10;

/** Calls back just after the page has loaded; in one of the group's apps, once its bridge is ready. */
export function afterLoad(callback: () => void) {
  if (window.__breezel__) whenContainerReady(callback);
  else whenLoaded(() => setTimeout(callback, settleMs));
}
