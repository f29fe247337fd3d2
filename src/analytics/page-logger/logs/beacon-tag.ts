import { metaContent } from "../../../shared/meta-tags";

/** The first of these elements is also the one with which the site analytics load their SDK, without parameters. */
const tagIds = ["beacon-statora", "vndq-beacon-statora"];

/**
 * The parameters that the page's server wrote for page views: into the script element that loads the logger,
 * or into a meta element on pages that load it otherwise.
 */
export function beaconParameters() {
  const fromTag = tagIds.map((id) => document.getElementById(id)?.getAttribute("exparams")).find(Boolean);
  return [fromTag, metaContent("statora-exparams")]
    .filter(Boolean)
    .join("&")
    .replace(/&amp;/g, "&")
    .replace(/(^|&)user[iI]d=/, "$1uidstatora=");
}

/** The visitor's user id in a query string. */
export const userIdIn = (pairs: string) => /(?:^|&)uidstatora=([^&]+)/.exec(pairs)?.[1];
