import { globalScope } from "../../../shared/runtime";

const defaultWidths = [110, 140, 150, 170, 220, 230, 240, 290, 300, 360, 450, 570, 580, 620, 790];
const designWidth = 750;
/** An image whose width is this far from every bucket is requested unscaled. */
const maxDistancePx = 1000;

/** The width in which to request an image: the image store offers few, so that caches serve most requests. */
export function widthBucket(width: string | number, usesPixelRatio: boolean, widths = defaultWidths) {
  const length = String(width);
  // A percentage says nothing about pixels.
  if (length.includes("%")) return;
  let pixels = Number.parseFloat(length);
  if (length.includes("vw")) pixels *= designWidth / 100;
  if (/rpx|rem|vw/.test(length)) {
    const { devicePixelRatio, screen } = globalScope;
    if (usesPixelRatio && devicePixelRatio > 1) pixels *= devicePixelRatio;
    if (screen?.width) pixels /= designWidth / screen.width;
  }
  const target = Math.trunc(pixels);
  let nearestIndex = -1;
  let minDistance = maxDistancePx;
  widths.forEach((each, index) => {
    if (Math.abs(each - target) < minDistance) {
      minDistance = Math.abs(each - target);
      nearestIndex = index;
    }
  });
  const nearest = widths[nearestIndex];
  return nearest && target > nearest ? (widths[nearestIndex + 1] ?? nearest) : nearest;
}
