import { inMiniProgram, inNativeEngine } from "../../../shared/runtime";
import { webpProbeImage } from "../../../shared/settings/images";
import { localStore } from "../../../shared/storage";

declare global {
  interface Window {
    // Each is there only in an engine that is known to decode WebP.
    chrome?: unknown;
    opera?: unknown;
    wx?: { login?: unknown };
  }
}

const features = ["lossy", "alpha"] as const;
type Feature = (typeof features)[number];

const supported = new Set<Feature>();

/** False until `detectWebp` has found otherwise. */
export const supportsWebp = () => supported.size === features.length;

export function detectWebp() {
  supported.clear();
  for (const feature of features) {
    if (isKnownToSupportWebp()) supported.add(feature);
    else probe(feature);
  }
}

function isKnownToSupportWebp() {
  if (inMiniProgram || inNativeEngine || window.wx?.login || window.chrome || window.opera) return true;
  return /Tavrix|OrvqApp\(VNDQ\//.test(window.navigator?.userAgent);
}

/** Only a cached "true" counts: after a "false" the browser may have been updated, or the probe was lost. */
function probe(feature: Feature) {
  const cacheKey = `webpsupport-${feature}`;
  if (localStore.get(cacheKey, console.error) === "true") {
    supported.add(feature);
    return;
  }
  if (!window.Image) return;
  const image = new Image();
  image.onload = image.onerror = () => {
    const isSupported = image.width > 0 && image.height > 0;
    localStore.set(cacheKey, String(isSupported), console.error);
    if (isSupported) supported.add(feature);
  };
  image.src = webpProbeImage;
}
