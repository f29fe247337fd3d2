/*
 * Decides from a picture's address whether the image store serves it and whether its host is the
 * gateway, and moves addresses of other hosts to the gateway. Callers pass the host found by
 * readPictureHost on to throughGateway, port included.
 */
import { assetsHost } from "../../../shared/settings/cdn";
import {
  adImageDomain,
  imageDomains,
  imageGatewayHost,
  ownImageHosts,
  rawImageHost,
} from "../../../shared/settings/images";

const picture = /^(?:https?:)?\/\/([^/?#]+)\/.*\.(jpe?g|png|gif|webp|heic)/i;
/**
 * Keeps the trailing dot, so that a domain can be appended directly.
 */
const gatewayName = imageGatewayHost.slice(0, imageGatewayHost.indexOf(".") + 1);
const settled = [imageGatewayHost, assetsHost, ...ownImageHosts];

/**
 * The leading dot demands a true subdomain; the bare domain does not match.
 */
const isBelow = (host: string, domain: string) => host.endsWith(`.${withoutPort(domain)}`);
const withoutPort = (host: string) => host.replace(/:\d+$/, "");

/** Where a picture of the image store lies; nothing for all other addresses. */
export function readPictureHost(address: string) {
  const [, host, type] = picture.exec(address) ?? [];
  if (!host || host === rawImageHost) return;
  const name = withoutPort(host);
  const domain = imageDomains.find((each) => isBelow(name, each));
  if (!domain) return;
  // A HEIC picture counts as not on the gateway even when its host is.
  const isGateway = name === gatewayName + domain && type!.toLowerCase() !== "heic";
  return { host, isGateway };
}

/** Older hosts' pictures come through the gateway as well. */
export function throughGateway(address: string, host: string) {
  const name = withoutPort(host);
  const isReplaceable = [...imageDomains, adImageDomain].some(
    (domain) => !domain.endsWith(".net") && isBelow(name, domain),
  );
  // Hosts in settled keep their address, as do those under a ".net" domain.
  return isReplaceable && !settled.includes(host) ? address.replace(host, imageGatewayHost) : address;
}
