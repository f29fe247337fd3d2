import { attempt } from "../guarded";

const pending = new Set<HTMLImageElement>();

/** Sends a record as an image request; `onDone` learns whether the collector responded. */
export function sendImage(url: string, onDone?: (arrived: boolean) => void) {
  const image = new Image();
  // Without a reference the browser may drop the image, and its request, before it is sent.
  pending.add(image);
  const finish = (arrived: boolean) => {
    pending.delete(image);
    image.onload = image.onerror = null;
    onDone?.(arrived);
  };
  image.onload = () => finish(true);
  image.onerror = () => finish(false);
  image.src = url;
  return image;
}

/** Posts a record that outlives the page; false when the browser has no room for it, or no beacons. */
export const sendBeacon = (url: string, body?: BodyInit) =>
  attempt(() => navigator.sendBeacon(url, body)) ?? false;
