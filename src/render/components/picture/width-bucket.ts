import { globalScope } from "../../../shared/runtime";

export const defaultWidths = [110, 140, 150, 170, 220, 230, 240, 290, 300, 360, 450, 570, 580, 620, 790];

/** The width in which to ask for a picture: the image store keeps few, so that caches serve most requests. */
export function widthBucket(width: string | number, usesPixelRatio: boolean, widths = defaultWidths) {
  const text = String(width);
  // A share of something says nothing about pixels.
  if (text.includes("%")) return;
  let pixels = Number.parseFloat(text);
  if (text.includes("vw")) pixels *= 7.5;
  if (/rpx|rem|vw/.test(text)) {
    if (usesPixelRatio && globalScope.devicePixelRatio > 1) pixels *= globalScope.devicePixelRatio;
    if (globalScope.screen?.width) pixels /= 750 / globalScope.screen.width;
  }
  const target = Math.trunc(pixels);
  let nearest = -1;
  let distance = 1000;
  widths.forEach((each, at) => {
    if (Math.abs(each - target) < distance) {
      distance = Math.abs(each - target);
      nearest = at;
    }
  });
  const chosen = widths[nearest];
  return chosen && target > chosen ? (widths[nearest + 1] ?? chosen) : chosen;
}
