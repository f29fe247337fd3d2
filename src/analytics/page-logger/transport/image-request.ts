import { type SentRecord, sendImage } from "../../../shared/network/beacon";

declare global {
  interface Window {
    /** The logger's requests that are under way. */
    [slot: `_img_${number}`]: SentRecord | undefined;
  }
}

const defaultTimeoutMs = 3000;

/** A record that is given up when it takes too long. */
export function requestImage(
  url: string,
  timeoutMs = defaultTimeoutMs,
  onFailure?: (message: "loadError" | "loadTimeout", error: unknown) => void,
) {
  const slot = `_img_${Math.random()}` as const;
  const request = sendImage(url, (arrived) => {
    clearTimeout(timer);
    delete window[slot];
    if (!arrived) onFailure?.("loadError", "");
  });
  const timer = setTimeout(() => {
    request.abort();
    delete window[slot];
    onFailure?.("loadTimeout", timeoutMs);
  }, timeoutMs);
  window[slot] = request;
}
