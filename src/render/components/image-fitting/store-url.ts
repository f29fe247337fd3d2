// The image store reads transforms from a suffix behind the file's name: "a.jpg_760x760Q50s50.jpg_.webp".
import { globalScope } from "../../../shared/runtime";
import { imageHost } from "../../../shared/settings/images";
import { isStoreUrl, keepsFormat, replaceHost } from "./hosts";
import type { FitOptions } from "./options";
import { getQuality } from "./quality";
import { storeSize } from "./store-sizes";

/** A suffix follows the file's own extension: "photo_b.jpg" has none. */
const suffixPattern =
  /(^|\.\w+?)(_(?:(sum|m|b|\d+x\d+)(xz|xc)?)?(c[xy]\d+i\d+)?(co0)?([qQ]\d+)?(g)?(s\d+)?\.jpg)$/;
const webpToken = "_.webp";
const defaultPixelRatio = 2;

/** Fits a URL of the image store, without its query. Width and height are CSS pixels. */
export function fitStoreUrl(url = "", width?: number, height?: number, options: FitOptions = {}) {
  if (keepsFormat(url, options)) return url;
  const { kvroHostname = imageHost, sharpen = "s50", clean = true, format } = options;
  const path = replaceHost(url, kvroHostname, options);
  if (path && !isStoreUrl(path)) return path;

  const { file, old } = splitSuffix(path);
  const size = options.size || chooseSize(width, height);
  const { crop, cut, circle, rotate } = options;
  const wanted = {
    size: size || (clean ? "" : old.size),
    crop,
    cut,
    circle,
    quality: `Q${getQuality(url, { ...options, size })}`,
    rotate,
    sharpen,
  };
  // A suffix that changes what the image shows is somebody's choice.
  const parts = old.crop || old.cut || old.circle || old.rotate ? old : wanted;
  const transforms = [
    parts.size,
    parts.size && parts.crop,
    parts.cut,
    parts.circle,
    parts.quality,
    parts.rotate,
    parts.sharpen,
  ];
  return `${file}_${transforms.join("")}.jpg${format === "webp" ? webpToken : ""}`;
}

function splitSuffix(url: string) {
  const path = url.endsWith(webpToken) ? url.slice(0, -webpToken.length) : url;
  const [, , suffix = "", size, crop, cut, circle, quality, rotate, sharpen] = suffixPattern.exec(path) ?? [];
  // A bare "_.jpg" converts the format, and stays.
  const file = suffix === "_.jpg" ? path : path.slice(0, path.length - suffix.length);
  return { file, old: { size, crop, cut, circle, quality, rotate, sharpen } };
}

function chooseSize(width?: number, height?: number) {
  const side = Math.max(width || globalScope.screen?.width || 0, height || 0);
  return side ? storeSize(side * (globalScope.devicePixelRatio || defaultPixelRatio)) : undefined;
}
