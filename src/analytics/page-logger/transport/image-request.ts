import type { SentRecord } from "../../../shared/network/beacon";
import { sendRecord } from "../../common/send-record";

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
  onFailure?: (message: string, error: unknown) => void,
) {
  const slot = `_img_${Math.random()}` as const;
  const onEnd: Parameters<typeof sendRecord>[1] = (failure) => {
    delete window[slot];
    if (failure) onFailure?.(failure, failure === "loadTimeout" ? timeoutMs : "");
  };
  window[slot] = sendRecord(url, onEnd, timeoutMs);
}
