import { globalScope } from "../../shared/runtime";

// How the progressive container Tavrix shows the page.

export const isPopup = () => /tavrixpopup/i.test(globalScope.navigator?.userAgent);

export function hasPresetManifest() {
  const { manifestPreset, manifestUrl } = globalScope.tavrix?.environment ?? {};
  return manifestPreset === true || String(manifestUrl).includes("tavrix_manifest=default");
}

/** The page was opened from the container that aggregates several campaigns under one head. */
export const isFromAggregation = (url = location.href) => url.includes("zvh_from=syjhc");
