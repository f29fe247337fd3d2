import { readImageHost, throughGateway } from "./image-hosts";
import { widthBucket } from "./width-bucket";

export interface ImageUrlOptions {
  ignoreGif: boolean;
  ignorePng: boolean;
  ignoreApng: boolean;
  removeScheme: boolean;
  replaceDomain: boolean;
  /** The width at which the image is shown; 0 keeps the size that the URL asks for. */
  scalingWidth: string | number;
  scalingSizes?: number[];
  autoPixelRatio: boolean;
  webp: boolean;
  /** "Q75" and the like; without one the quality stays. */
  compressSuffix?: string;
}

// The image store reads transforms from a suffix behind the file name, "a.jpg_400x400q90.jpg_.webp": size, crop,
// quality, format. The gateway has a grammar of its own: "a.jpg@_400w_90Q.webp".
const storeSuffix =
  /(\.(?:jpe?g|png|gif|webp|heic))_(\d+x\d+|cy\d+i\d+|sum|m|b)?(xz|xc)?((?:q\d+)?(?:s\d+)?)(?:\.jpg)?(?:_\.webp)?$/i;
/** The store fits an image into a box; one this high constrains the width only. */
const unboundedHeight = 10000;

/** The URL that gives the image as it is needed: scaled down, compressed, in WebP. */
export function optimiseImageUrl(url: string, options: ImageUrlOptions) {
  const imageHost = typeof url === "string" && readImageHost(url);
  if (!imageHost) return url;
  const { host, isGateway } = imageHost;
  const rehost = (each: string) => (options.replaceDomain ? throughGateway(each, host) : each);
  const [path = "", ...queries] = url.split("?");
  const hasExtension = (name: string) => path.toLowerCase().endsWith(`.${name}`);
  if ((options.ignoreGif && hasExtension("gif")) || (options.ignoreApng && hasExtension("apng")))
    return rehost(url);

  const [match, extension = "", size = "", crop = "", quality = ""] =
    (queries.length ? undefined : storeSuffix.exec(path)) ?? [];
  const hasSuffix = match && match !== `${extension}_.jpg`;
  let file = hasSuffix ? path.slice(0, extension.length - match.length) : path;

  const width =
    options.scalingWidth && widthBucket(options.scalingWidth, options.autoPixelRatio, options.scalingSizes);
  let newSize = size;
  if (width) newSize = isGateway ? `_${width}w` : `${width}x${unboundedHeight}`;

  const { compressSuffix } = options;
  let newQuality = quality;
  if (compressSuffix && !(options.ignorePng && /\.png$/i.test(file))) {
    newQuality = isGateway ? compressSuffix.replace(/Q(\d+)/, "_$1Q") : compressSuffix;
  }

  // A file of the gateway may itself be a ".webp"; only behind the "@" is that a transform.
  const webpToken = isGateway ? ".webp" : "_.webp";
  const transformsStart = isGateway ? `${path}@`.indexOf("@") : 0;
  const wasWebp = path.includes(webpToken, transformsStart);
  if (wasWebp) file = file.slice(0, transformsStart) + file.slice(transformsStart).replace(webpToken, "");
  const format = options.webp || wasWebp ? webpToken : "";

  const transforms = newSize + (newSize && crop) + newQuality;
  if (isGateway) file += (transforms + format && !file.includes("@") ? "@" : "") + transforms;
  else if (transforms) file += `_${transforms}.jpg`;
  file += format;

  if (options.removeScheme) file = file.replace(/https?:/gi, "");
  return [rehost(file), ...queries].join("?");
}
