import { attempt } from "../shared/guarded";
import { verificationCdnHost } from "../shared/settings/verification";
import { pageQuery } from "../shared/urls/query";

/** Every endpoint and every check that has a page of its own has this segment in its path. */
export const endpointMarker = "_____qzd_____";

export const isOnVerificationCdn = () => location.host === verificationCdnHost;

/** True where the edge wrote the page's URL. Elsewhere the page has the URL of the one that it stands in for. */
export const isCheckUrl = () => location.pathname.includes(endpointMarker) || isOnVerificationCdn();

/** What the URL tells of the check. A protected page's parameters are its own, whatever their names. */
export const checkQuery = () => (isCheckUrl() ? pageQuery() : {});

/** Anywhere in it: clients also add their marks behind a "#", or to a URL that is a parameter of this one. */
export const urlContains = (text: string) => location.href.includes(text);

export const withoutFragment = (url: string) => url.replace(/#.*/s, "");

/** The parsed URL if it is an http or https one. Without a base it has to be absolute. */
export function parseWebUrl(text: string, base?: string) {
  // Safari before 14 throws on a base that is undefined.
  const url = attempt(() => (base ? new URL(text, base) : new URL(text)));
  return url && /^https?:$/.test(url.protocol) ? url : undefined;
}
