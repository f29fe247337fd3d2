/** Images that a lost connection has cost. A browser doesn't ask for them again by itself. */
export function reloadLostImages() {
  for (const image of Array.from(document.images)) {
    if (image.complete && !image.naturalWidth && image.src) image.src = String(image.src);
  }
}
