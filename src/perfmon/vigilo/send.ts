import { sendBeacon, sendImage } from "../../shared/beacon";
import { globalsByName } from "../../shared/runtime";

/** One request to a collector, fire and forget. A body that the browser refuses as a beacon is posted. */
export function send(url: string, body?: string, post?: boolean) {
  if (!body) {
    if (!sendBeacon(url)) requestImage(url);
  } else if ((post && typeof fetch === "function") || !sendBeacon(url, body)) postText(url, body);
}

function postText(url: string, body: string) {
  // A page's replacement of `fetch` may return no promise.
  Promise.resolve(fetch(url, { method: "POST", body, mode: "no-cors" })).catch(() => {});
}

/** The image shows as a global until its request has ended. */
function requestImage(url: string) {
  const name = `vigiloimgreporter_${Date.now()}.r${Math.floor(Math.random() * 1000)}`;
  globalsByName[name] = sendImage(url, () => {
    delete globalsByName[name];
  });
}
