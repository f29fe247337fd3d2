import { sendImage } from "../../../shared/network/beacon";

declare global {
  interface Window {
    /** The logger's image requests that are under way. */
    [slot: `_img_${number}`]: HTMLImageElement | undefined;
  }
}

const defaultTimeoutMs = 3000;

/** An image beacon that is aborted when it takes too long. */
export function requestImage(
  url: string,
  timeoutMs = defaultTimeoutMs,
  onFailure?: (message: string, error: unknown) => void,
) {
  const slot = `_img_${Math.random()}` as const;
  let isAborted = false;
  const image = sendImage(url, (arrived) => {
    // Aborting fires an error event too.
    if (isAborted) return;
    clearTimeout(timer);
    delete window[slot];
    if (!arrived) onFailure?.("loadError", "");
  });
  window[slot] = image;
  const timer = setTimeout(() => {
    isAborted = true;
    delete window[slot];
    image.src = "";
    onFailure?.("loadTimeout", timeoutMs);
  }, timeoutMs);
}
