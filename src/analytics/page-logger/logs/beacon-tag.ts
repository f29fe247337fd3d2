/**
 * The parameters that the page's server wrote for page views: into the script element that loads the logger,
 * or into a meta element on pages that load it otherwise.
 */
export function beaconParameters() {
  const tag = document.getElementById("beacon-statora") ?? document.getElementById("vndq-beacon-statora");
  const meta = document.querySelector<HTMLMetaElement>('meta[name="statora-exparams"]');
  return [tag?.getAttribute("exparams"), meta?.content]
    .filter(Boolean)
    .join("&")
    .replace(/&amp;/g, "&")
    .replace(/(^|&)user[iI]d=/, "$1uidstatora=");
}

/** The visitor's user id in a query string. */
export const userIdIn = (pairs: string) => /(?:^|&)uidstatora=([^&]+)/.exec(pairs)?.[1];
