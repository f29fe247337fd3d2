import { feedbackToken, furtherOwnDomains, homeHosts } from "../../shared/settings/verification";
import { decodeSafely } from "../../shared/urls/query";
import { endpointMarker, parseWebUrl, urlValue } from "../page-url";

export function isOwnHost(hostname: string) {
  const domains = [...homeHosts.map(([domain]) => domain), ...furtherOwnDomains];
  return domains.some((domain) => `.${hostname}`.endsWith(`.${domain}`));
}

/** The base that the URL's "origin" asks for. The link may carry `x5secdata`, so only our own sites count. */
export function requestedBase(onIllegal?: (value: string) => void) {
  const [value] = decodeSafely(urlValue("origin") ?? "").split("?");
  if (!value) return undefined;
  const url = parseWebUrl(value);
  if (!url && !value.startsWith("http")) onIllegal?.(value);
  return url && isOwnHost(url.hostname) ? url.href : undefined;
}

export const feedbackUrl = (base: string, query: string) =>
  `${base}/${endpointMarker}/page/feedback?rand=${feedbackToken}&${query}`;
