import { assetsHost } from "../../../shared/settings/cdn";
import {
  adImageDomain,
  imageDomains,
  imageGatewayHost,
  ownImageHosts,
  rawImageHost,
} from "../../../shared/settings/images";

const imageUrlPattern = /^(?:https?:)?\/\/([^/?#]+)\/.*\.(jpe?g|png|gif|webp|heic)/i;
/** With its dot. */
const gatewaySubdomain = imageGatewayHost.slice(0, imageGatewayHost.indexOf(".") + 1);
const fixedHosts = [imageGatewayHost, assetsHost, ...ownImageHosts];

const withoutPort = (host: string) => host.replace(/:\d+$/, "");
const isSubdomain = (hostname: string, domain: string) => hostname.endsWith(`.${withoutPort(domain)}`);

/** The host of an image in the image store; undefined for all other URLs. */
export function readImageHost(url: string) {
  const [, host, extension = ""] = imageUrlPattern.exec(url) ?? [];
  if (!host || host === rawImageHost) return;
  const hostname = withoutPort(host);
  const domain = imageDomains.find((each) => isSubdomain(hostname, each));
  if (!domain) return;
  const isGateway = hostname === gatewaySubdomain + domain && extension.toLowerCase() !== "heic";
  return { host, isGateway };
}

/** Images of the older hosts can be had through the gateway as well, over one connection. */
export function throughGateway(url: string, host: string) {
  const hostname = withoutPort(host);
  const isReplaceable = [...imageDomains, adImageDomain].some(
    (domain) => !domain.endsWith(".net") && isSubdomain(hostname, domain),
  );
  return isReplaceable && !fixedHosts.includes(host) ? url.replace(host, imageGatewayHost) : url;
}
