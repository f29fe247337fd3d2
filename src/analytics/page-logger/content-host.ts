import {
  assetsHost,
  businessAssetsPath,
  dailyAssetsHost,
  internationalAssetsHost,
  seaAssetsHost,
  secondInternationalAssetsHost,
} from "../../shared/settings/cdn";
import { setting } from "./meta-info";

const international = [internationalAssetsHost, secondInternationalAssetsHost, seaAssetsHost];
const hosts = [
  internationalAssetsHost,
  secondInternationalAssetsHost,
  dailyAssetsHost,
  businessAssetsPath,
  seaAssetsHost,
];

// Only while the script itself runs does the page know which one it is.
const script = document.currentScript as HTMLScriptElement | null;

function ownHost() {
  const address = script?.src || document.querySelector<HTMLScriptElement>("#vndq-beacon-statora")?.src;
  const host = hosts.find((host) => address?.includes(`//${host}`)) ?? assetsHost;
  return host === businessAssetsPath ? internationalAssetsHost : host;
}

/** The content host that the logger came from, with "//" before it. */
export const getCdnPath = () => `//${ownHost()}`;

export const isInternational = () => international.includes(ownHost()) || setting("statora-env") === "int";
