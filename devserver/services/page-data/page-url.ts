import { fromLocalHost } from "../../../build/local-hosts.ts";

const trim = (path: string) => path.replace(/\/$/, "");

/** Is this, whatever its query, the URL of that page? */
export function isPageAt(page: { host: string; path: string }, url: string) {
  if (!URL.canParse(url)) return false;
  const { host, pathname } = new URL(url);
  return fromLocalHost(host) === page.host && trim(pathname) === trim(page.path);
}
