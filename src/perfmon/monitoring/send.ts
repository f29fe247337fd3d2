import { sendBeacon, sendImage } from "../../shared/network/beacon";
import { globalsByName } from "../../shared/runtime";
import type { Generation } from "./generations";

/** Browsers let 64 KB of requests outlive a page, all together, and refuse what is beyond: two of these have room. */
const maxKeptLength = 30_000;

/** One request to a collector, fire and forget. A body that the browser refuses as a beacon is posted. */
export function send({ imagePrefix }: Generation, url: string, body?: string, post?: boolean) {
  if (!body) {
    if (!sendBeacon(url)) requestImage(url, imagePrefix);
  } else if (post && typeof fetch === "function") postText(url, body, body.length < maxKeptLength);
  else if (!sendBeacon(url, body)) postText(url, body);
}

function postText(url: string, body: string, keepalive?: boolean) {
  // A page's replacement of `fetch` may return no promise.
  // By its low priority other monitors know it for a record, and don't report it in one of theirs.
  const options: RequestInit = { method: "POST", body, mode: "no-cors", priority: "low", keepalive };
  Promise.resolve(fetch(url, options)).catch(() => {});
}

/** The image shows as a global until its request has ended. */
function requestImage(url: string, prefix: string) {
  const name = `${prefix}${Date.now()}.r${Math.floor(Math.random() * 1000)}`;
  globalsByName[name] = sendImage(url, () => {
    delete globalsByName[name];
  });
}
