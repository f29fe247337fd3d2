import { feedbackToken } from "../../shared/settings/verification";
import { isOwnHost } from "../../shared/urls/domains";
import { checkQuery, endpointMarker, parseWebUrl } from "../page-url";

/** The base that the URL's "origin" asks for. The link may carry `x5secdata`, so only our own sites count. */
export function requestedBase(onIllegal?: (value: string) => void) {
  const value = checkQuery().origin;
  if (!value) return undefined;
  const url = parseWebUrl(value);
  if (!url && !value.startsWith("http")) onIllegal?.(value);
  return url && isOwnHost(url.hostname) ? url.origin + url.pathname : undefined;
}

export const feedbackUrl = (base: string, query: string) =>
  `${base.replace(/\/+$/, "")}/${endpointMarker}/page/feedback?rand=${feedbackToken}&${query}`;
