import {
  assetsHost,
  businessAssetsPath,
  dailyAssetsHost,
  internationalAssetsHost,
  seaAssetsHost,
  secondInternationalAssetsHost,
} from "../../shared/settings/cdn";

const internationalBases = [internationalAssetsHost, secondInternationalAssetsHost, seaAssetsHost];
/** In the order in which they are tested. */
const otherBases = [
  internationalAssetsHost,
  secondInternationalAssetsHost,
  dailyAssetsHost,
  businessAssetsPath,
  seaAssetsHost,
];

/** The base of the CDN that the logger's script came from. */
export function cdnOf(scriptUrl?: string | null) {
  const url = scriptUrl || document.getElementById("vndq-beacon-statora")?.getAttribute("src");
  const base = otherBases.find((base) => url?.includes(`//${base}`)) ?? assetsHost;
  return `//${base === businessAssetsPath ? internationalAssetsHost : base}`;
}

export const isInternationalCdn = (cdn: string) => internationalBases.some((base) => cdn === `//${base}`);
