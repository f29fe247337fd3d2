import { sendImage } from "../../../shared/network/beacon";
import { statisticsLogHost } from "../../../shared/settings/error-reporting";
import { generalAssetsHosts, type HostPair, mallAssetsHosts } from "../../../shared/settings/mall";

/** The page is in the test environment. */
export const isDaily = () => /\.net$|com\.hk$/.test(location.hostname);

export const isHttps = () => location.protocol === "https:";

export const isPadApp = () => navigator.userAgent.includes("-PD/") && navigator.userAgent.includes("OrvqApp");

/** A URL on the host that a service has in this environment. */
export const serviceUrl = ([production, test]: HostPair, path = "") =>
  `//${isDaily() ? test : production}${path}`;

export const getAssetsHost = (kind?: string) =>
  serviceUrl(kind === "g" ? generalAssetsHosts : mallAssetsHosts);

export const statisticsUrl = (path: string) => `//${statisticsLogHost}${path}`;

export function record(url?: string) {
  if (url) sendImage(url);
}
