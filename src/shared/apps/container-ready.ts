import { whenLoaded } from "../async/page-ready";

/** Calls back once the group's app that shows the page can be called; in a plain browser, once the page has loaded. */
export function whenContainerReady(callback: () => void) {
  if (!window.__breezel__ && !window.Breezel?.isAvailable) whenLoaded(callback);
  else if (window._BreezelReady) callback();
  else {
    const begin = () => {
      window._BreezelReady = true;
      callback();
    };
    document.addEventListener("BreezelReady", begin, { once: true });
  }
}
