// The image gateway reads transforms from behind an "@": "a.jpg@750w_4096h_1e_1l_50Q_50sh.webp".
import { globalScope } from "../../../shared/runtime";
import { imageGatewayHost } from "../../../shared/settings/images";
import { isGatewayUrl, keepsFormat, replaceHost } from "./hosts";
import type { FitOptions } from "./options";
import { digitsOf, getQuality } from "./quality";

const maxSide = 4096;
const minSharpen = 50;
const sharpenLimit = 399;

/** Fits a URL of the image gateway, and drops its query. Width and height are CSS pixels. */
export function fitGatewayUrl(url = "", width?: number, height?: number, options: FitOptions = {}) {
  if (keepsFormat(url, options)) return url;
  const { ossHostname = imageGatewayHost, sharpen = "", format = "jpg", cut, circle } = options;
  const path = replaceHost(url, ossHostname, options);
  if (path && !isGatewayUrl(path)) return path;

  const size = options.size || `${toPixels(width || globalScope.screen?.width)}x${toPixels(height)}`;
  const strength = Number(digitsOf(String(sharpen)));
  const transforms = [
    `${size.replace("x", "w_")}h_1e_1l`,
    cut,
    circle,
    `${getQuality(url, { ...options, size })}Q`,
    `${strength > minSharpen && strength < sharpenLimit ? strength : minSharpen}sh`,
  ];
  return `${path.split(/[?@]/)[0]}@${transforms.filter(Boolean).join("_")}${format && `.${format}`}`;
}

/** Whole ones: many phones have a ratio such as 2.625. */
const toPixels = (cssPixels?: number) =>
  Math.min(Math.round((cssPixels || maxSide) * (globalScope.devicePixelRatio || 1)), maxSide);
