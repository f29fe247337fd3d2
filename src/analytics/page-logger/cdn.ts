/*
 * Derives the CDN base from the URL of the logger's script and keeps it for later calls. Until
 * detectCdn has run, getCdnPath and isInternational work with the default host.
 */
import {
  assetsHost,
  businessAssetsPath,
  dailyAssetsHost,
  internationalAssetsHost,
  seaAssetsHost,
  secondInternationalAssetsHost,
} from "../../shared/settings/cdn";
import { setting } from "./core/meta-info";

const internationalBases = [internationalAssetsHost, secondInternationalAssetsHost, seaAssetsHost];
/** In the order in which they are tested. */
const otherBases = [
  internationalAssetsHost,
  secondInternationalAssetsHost,
  dailyAssetsHost,
  businessAssetsPath,
  seaAssetsHost,
];

let cdnBase = assetsHost;

/** Finds the CDN that the logger's script came from. */
export function detectCdn(scriptUrl?: string | null) {
  const url = scriptUrl || document.getElementById("vndq-beacon-statora")?.getAttribute("src");
  const base = otherBases.find((base) => url?.includes(`//${base}`)) ?? assetsHost;
  // The business path only serves to recognise the script: the base becomes the international
  // host, so isInternational is true as well.
  cdnBase = base === businessAssetsPath ? internationalAssetsHost : base;
}

export const getCdnPath = () => `//${cdnBase}`;

export const isInternational = () => internationalBases.includes(cdnBase) || setting("statora-env") === "int";
