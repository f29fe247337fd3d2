import { fromLocalHost } from "../../../build/local-hosts.ts";
import { pageLocation } from "../../../pages/channel-marketplace/location.ts";

const trim = (path: string) => path.replace(/\/$/, "");

/** Is this, whatever its query, the URL of the campaign's page? */
export function isCampaignPage(url: string) {
  if (!URL.canParse(url)) return false;
  const { host, pathname } = new URL(url);
  return fromLocalHost(host) === pageLocation.host && trim(pathname) === trim(pageLocation.path);
}
