import { readPictureHost, throughGateway } from "./picture-hosts";
import { widthBucket } from "./width-bucket";

export interface FitOptions {
  ignoreGif: boolean;
  ignorePng: boolean;
  ignoreApng: boolean;
  removeScheme: boolean;
  replaceDomain: boolean;
  /** The width at which the picture is shown; 0 keeps the size that the address asks for. */
  scalingWidth: string | number;
  scalingSizes?: number[];
  autoPixelRatio: boolean;
  webp: boolean;
  /** "Q75" and the like; without one the quality stays. */
  compressSuffix?: string;
}

// What the image store is asked to do stands behind the file's own name: "a.jpg_400x400q90.jpg_.webp".
const storeSuffix =
  /(\.(?:jpe?g|png|gif|webp|heic))_(\d+x\d+|cy\d+i\d+|sum|m|b)?(xz|xc)?((?:q\d+)?(?:s\d+)?)(?:\.jpg)?(?:_\.webp)?$/i;

/** The address under which the image store gives the picture as it is needed: no wider, lighter, in WebP. */
export function fitAddress(address: string, options: FitOptions) {
  const place = typeof address === "string" && readPictureHost(address);
  if (!place) return address;
  const { host, isGateway } = place;
  const rehost = (text: string) => (options.replaceDomain ? throughGateway(text, host) : text);
  const [path, ...queries] = address.split("?") as [string, ...string[]];
  const isType = (type: string) => path.toLowerCase().endsWith(`.${type}`);
  if ((options.ignoreGif && isType("gif")) || (options.ignoreApng && isType("apng"))) return rehost(address);

  const [found, extension = "", size = "", crop = "", quality = ""] =
    (queries.length ? undefined : storeSuffix.exec(path)) ?? [];
  const hasSuffix = found && found !== `${extension}_.jpg`;
  let file = hasSuffix ? path.slice(0, extension.length - found.length) : path;

  const width =
    options.scalingWidth && widthBucket(options.scalingWidth, options.autoPixelRatio, options.scalingSizes);
  const newSize = width ? (isGateway ? `_${width}w` : `${width}x10000`) : size;

  const keepsQuality = !options.compressSuffix || (options.ignorePng && /\.png$/i.test(file));
  const newQuality = keepsQuality
    ? quality
    : isGateway
      ? options.compressSuffix!.replace(/Q(\d+)/, "_$1Q")
      : options.compressSuffix;

  // A file of the gateway may itself be a ".webp"; only behind the "@" is it a wish.
  const token = isGateway ? ".webp" : "_.webp";
  const wishes = isGateway ? `${path}@`.indexOf("@") : 0;
  const hadToken = path.includes(token, wishes);
  if (hadToken) file = file.slice(0, wishes) + file.slice(wishes).replace(token, "");
  const newToken = options.webp || hadToken ? token : "";

  const wish = newSize + (newSize && crop) + newQuality;
  if (isGateway) file += (wish + newToken && !file.includes("@") ? "@" : "") + wish;
  else if (wish) file += `_${wish}.jpg`;
  file += newToken;

  if (options.removeScheme) file = file.replace(/https?:/gi, "");
  return [rehost(file), ...queries].join("?");
}
