import { globalScope } from "../../../shared/runtime";
import type { FitOptions } from "./options";

const maxQuality = 90;
const baseQuality = 75;
const fallbackQuality = 50;
const unknownSide = 10000;

/** The JPEG quality to ask for: the more an image is scaled down, the higher. */
export function getQuality(url: string, options: Pick<FitOptions, "quality" | "size" | "srcSize"> = {}) {
  const quality = globalScope.__lumeria_crossimage_quality || options.quality || qualityByScale(url, options);
  if (typeof quality === "string")
    return /^(?:q(\d+)|(\d+)q?)$/i.test(quality) ? digitsOf(quality) : fallbackQuality;
  // Fractions aren't rounded: each further quality is one more copy for the CDN to cache.
  return quality !== undefined && Number.isInteger(quality) ? quality : fallbackQuality;
}

export const digitsOf = (text: string) => text.replace(/\D/g, "");

function qualityByScale(url: string, { size = "", srcSize }: FitOptions) {
  const source = srcSize ?? /^[^?]*?-(\d+)-(\d+)\./.exec(url)?.slice(1);
  if (!source) return undefined;
  const target = size.split("x");
  const ratioOf = (side: number) => Number(target[side]) / (Number(source[side]) || unknownSide);
  const ratio = Math.min(ratioOf(0), ratioOf(1));
  return ratio < 1 ? Math.min(baseQuality / ratio, maxQuality) : undefined;
}
