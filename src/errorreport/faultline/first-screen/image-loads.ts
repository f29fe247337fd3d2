import { now } from "../core/clock";
import { extend, type Frame } from "./frames";
import type { ScreenGeometry } from "./geometry";

/** In a frame that starts after this time, only the first loads of an image count. */
const earlyFrameMs = 1000;
const maxLoads = 2;

/**
 * An image prolongs its frame when it loads; a carousel that swaps its source over and over doesn't. Calls back at
 * each load that counts, until the returned function is called: the image may stay on the page longer than the
 * other elements of its frame.
 */
export function followImage(
  image: HTMLImageElement,
  frame: Frame,
  geometry: ScreenGeometry,
  onLoad: () => void,
) {
  const { src } = image;
  let loads = image.complete ? 1 : 0;
  let isFollowed = true;
  const listener = () => {
    if (loads && image.src === src) return;
    loads++;
    if (loads > maxLoads && frame.startTime > earlyFrameMs) return;
    requestAnimationFrame(() => {
      const rect = image.getBoundingClientRect();
      if (!isFollowed || geometry.isSmall(rect) || geometry.isOutsideViewport(rect)) return;
      extend(frame, rect, geometry);
      frame.lastTime = now();
      frame.imgSeq.push({ element: image, time: frame.lastTime });
      onLoad();
    });
  };
  image.addEventListener("load", listener);
  return () => {
    isFollowed = false;
    image.removeEventListener("load", listener);
  };
}
