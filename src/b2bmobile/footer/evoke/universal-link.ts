import { attempt } from "../../../shared/guarded";
import { adClickProxyLabel, appLinkHost } from "../../../shared/settings/b2b";
import { secureScheme } from "../../../shared/settings/url-parts";
import { appendQuery } from "../../../shared/urls/query";
import { joinQuery } from "../../common/pairs";

function parseWebUrl(link: string | null | undefined) {
  const url = link ? attempt(() => new URL(link, location.href)) : undefined;
  if (!url || !/^https?:$/.test(url.protocol)) return undefined;
  url.protocol = secureScheme;
  return url;
}

/** "french" for m.french.…; empty for a host of three labels. */
function hostLanguage({ hostname }: URL) {
  const labels = hostname.split(".");
  return labels.length === 4 ? labels[1] : "";
}

function onAppLinkHost(url: URL, pairs: object) {
  const link = `${secureScheme}//${appLinkHost}${url.pathname}${url.search}${url.hash}`;
  return appendQuery(link, joinQuery({ ...pairs, language: hostLanguage(url) }));
}

/** A list item's own link, moved to the host that iOS opens in the app; empty if it has none. */
export function universalLink(href: string | undefined, pairs: object) {
  const url = parseWebUrl(href);
  if (!url) return "";
  if (!url.hostname.includes(adClickProxyLabel)) return onAppLinkHost(url, pairs);
  // An advertisement's click has to be counted on the way.
  const target = parseWebUrl(url.searchParams.get("toUrl"));
  if (!target) return "";
  url.searchParams.set("toUrl", onAppLinkHost(target, pairs));
  return url.href;
}
