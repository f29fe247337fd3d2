import { attempt } from "../shared/guarded";

/** Every endpoint and every stand-alone verification page has this segment in its path. */
export const endpointMarker = "_____qzd_____";

export const urlContains = (text: string) => location.href.includes(text);

/** What follows the first "<name>=" anywhere in the page's URL, up to the next "&"; not decoded. */
export const urlValue = (name: string) => new RegExp(`${name}=([^&]*)`).exec(location.href)?.[1];

/** The parsed URL if it is an http or https one. Without a base it has to be absolute. */
export function parseWebUrl(text: string, base?: string) {
  // Safari before 14 throws on a base that is undefined.
  const url = attempt(() => (base ? new URL(text, base) : new URL(text)));
  return url && /^https?:$/.test(url.protocol) ? url : undefined;
}
