declare global {
  interface Document {
    readonly prerendering?: boolean;
  }
}

/** Calls back once the document is parsed; at once when it already is. */
export function whenParsed(callback: () => void) {
  if (document.readyState !== "loading") callback();
  else document.addEventListener("DOMContentLoaded", callback, { once: true });
}

/**
 * Calls back once the page and all it shows have loaded; at once when they already have. A page that is just trying to
 * open an app gets no `load` event, only the change of state before it.
 */
export function whenLoaded(callback: () => void) {
  if (document.readyState === "complete") return callback();
  let isLoaded = false;
  const onLoad = () => {
    if (!isLoaded) callback();
    isLoaded = true;
  };
  window.addEventListener("load", onLoad);
  document.addEventListener("readystatechange", () => {
    if (document.readyState === "complete") setTimeout(onLoad);
  });
}

/**
 * Calls back once the visitor has opened the page; at once when they already have. Browsers also load pages that may be
 * opened next: https://developer.chrome.com/docs/web-platform/prerender-pages
 */
export function whenOpened(callback: () => void) {
  if (document.prerendering) document.addEventListener("prerenderingchange", callback, { once: true });
  else callback();
}
