import { whenLoaded } from "../async/page-ready";

/** By the page's `load` event its scripts have run, and the bridge library is mostly one of them. */
const maxWaitAfterLoadMs = 3000;

/**
 * Calls back once the group's app that shows the page can be called; in a plain browser, or where the bridge library
 * got lost, once the page has loaded.
 */
export function whenContainerReady(callback: () => void) {
  if (!window.__breezel__ && !window.Breezel?.isAvailable) return whenLoaded(callback);
  if (window._BreezelReady) return callback();
  let isWaiting = true;
  const begin = (event?: Event) => {
    if (event) window._BreezelReady = true;
    if (isWaiting) callback();
    isWaiting = false;
  };
  document.addEventListener("BreezelReady", begin, { once: true });
  whenLoaded(() => setTimeout(begin, maxWaitAfterLoadMs));
}
