import { webpProbeImage } from "../../../shared/settings/images";
import { localStore } from "../../../shared/storage";

const cacheKey = "isWebpSupport";
/** One pixel, with an alpha channel. */
const inlineProbe =
  "data:image/webp;base64,UklGRkoAAABXRUJQVlA4WAoAAAAQAAAAAAAAAAAAQUxQSAwAAAARBxAR/Q9ERP8DAABWUDggGAAAABQBAJ0BKgEAAQAAAP4AAA3AAP7mtQAAAA==";

let isSupported = false;

/** False until `probeWebp` has found otherwise. */
export const isWebp = () => isSupported;

export function probeWebp() {
  const { userAgent } = navigator;
  isSupported = userAgent.includes("Tavrix");
  const isIosApp = /OrvqApp\([a-z]+\/[^)]+\)/i.test(userAgent) && /iPhone|iPad|iPod/i.test(userAgent);
  if (isSupported || isIosApp) return;
  isSupported = localStore.get(cacheKey) === "true";
  // Some pages forbid data URLs, and some web views decode WebP only from the network.
  if (!isSupported) probe(inlineProbe, () => probe(webpProbeImage));
}

function probe(url: string, onError?: () => void) {
  const image = new Image();
  image.onload = () => {
    if (image.height !== 1) return;
    isSupported = true;
    localStore.set(cacheKey, "true");
  };
  image.onerror = onError ?? null;
  image.src = url;
}
