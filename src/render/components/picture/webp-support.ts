import { globalScope, inMiniProgram, inNativeEngine } from "../../../shared/runtime";
import { webpProbeImage } from "../../../shared/settings/images";

const kinds = ["lossy", "alpha"] as const;
const supported = { lossy: false, alpha: false };

/** Does the browser show WebP pictures? "No" until that is known. */
export const showsWebp = () => supported.lossy && supported.alpha;

function probe(kind: (typeof kinds)[number], callback: (isSupported: boolean) => void) {
  const { wx, chrome, opera, navigator, Image } = globalScope;
  if (inMiniProgram || inNativeEngine || wx?.login || chrome || opera) return callback(true);
  if (/Tavrix|OrvqApp\(VNDQ\//.test(navigator?.userAgent)) return callback(true);
  const key = `webpsupport-${kind}`;
  if (guardStorage(() => localStorage.getItem(key)) === "true") return callback(true);
  if (!Image) return callback(false);
  const picture: HTMLImageElement = new Image();
  picture.onload = picture.onerror = () => {
    const isSupported = picture.width > 0 && picture.height > 0;
    guardStorage(() => localStorage.setItem(key, String(isSupported)));
    callback(isSupported);
  };
  picture.src = webpProbeImage;
}

function guardStorage<Value>(use: () => Value) {
  try {
    return use();
  } catch (error) {
    console.error(error);
  }
}

if (typeof window !== "undefined") {
  for (const kind of kinds) {
    probe(kind, (isSupported) => {
      supported[kind] = isSupported;
    });
  }
}
