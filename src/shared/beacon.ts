const pending = new Set<HTMLImageElement>();

/** Sends a record as a picture request; `ended` hears whether the collector answered. */
export function sendImage(address: string, ended?: (arrived: boolean) => void) {
  const image = new Image();
  // Without a reference the browser may drop the picture, and its request, before it is sent.
  pending.add(image);
  const end = (arrived: boolean) => {
    pending.delete(image);
    image.onload = image.onerror = null;
    ended?.(arrived);
  };
  image.onload = () => end(true);
  image.onerror = () => end(false);
  image.src = address;
}

/** Posts a record that outlives the page; false when the browser has no room for it, or no beacons. */
export function sendBeacon(address: string, body?: BodyInit): boolean {
  try {
    return navigator.sendBeacon(address, body);
  } catch {
    return false;
  }
}
