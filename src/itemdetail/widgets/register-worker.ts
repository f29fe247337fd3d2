/*
 * Registers the service worker for the item page, and tracks a registration that is refused.
 */
import { track } from "../kit";
import { serviceWorkerPath } from "../page-parts";

export function register() {
  navigator.serviceWorker
    .register(serviceWorkerPath, { scope: "/item.htm" })
    .catch((error) => track("SW.err", "SW", { type: "error", msg: String(error) }));
}
