import { sendImage } from "../../shared/network/beacon";

const defaultTimeoutMs = 5000;

/**
 * Sends a record, and gives up on a collector that takes too long: its requests would hold up others, and in some
 * browsers the page. `onEnd` learns what went wrong, if anything did.
 */
export function sendRecord(
  url: string,
  onEnd?: (failure?: "loadError" | "loadTimeout") => void,
  timeoutMs = defaultTimeoutMs,
) {
  const request = sendImage(url, (arrived) => {
    clearTimeout(timer);
    onEnd?.(arrived ? undefined : "loadError");
  });
  const timer = setTimeout(() => {
    request.abort();
    onEnd?.("loadTimeout");
  }, timeoutMs);
  return request;
}
