import { fromLocalHost } from "../../build/local-hosts.ts";
import { page } from "../../pages/channel-marketplace/shell.ts";

const trim = (path: string) => path.replace(/\/$/, "");

/** Is this, whatever its query, the address of the campaign's page? */
export function isCampaignPage(address: string) {
  if (!URL.canParse(address)) return false;
  const { host, pathname } = new URL(address);
  return fromLocalHost(host) === page.host && trim(pathname) === trim(page.path);
}
