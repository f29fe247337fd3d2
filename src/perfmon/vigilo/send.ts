import { sendBeacon } from "../../shared/beacon";

/** One request to a collector; what becomes of it nobody asks. */
export function send(address: string, body?: string, post?: boolean) {
  if (!body) sendBeacon(address) || requestImage(address);
  else if ((post && typeof fetch === "function") || !sendBeacon(address, body)) postText(address, body);
}

function postText(address: string, body: string) {
  Promise.resolve(fetch(address, { method: "POST", body, mode: "no-cors" })).catch(() => {});
}

function requestImage(address: string) {
  const page = window as any;
  // Held by the page until it has loaded, or the browser may drop the request.
  const name = `vigiloimgreporter_${Date.now()}.r${Math.floor(Math.random() * 1000)}`;
  const image = new Image();
  page[name] = image;
  image.onload = image.onerror = () => {
    delete page[name];
  };
  image.src = address;
}
