import { jumpHost, marketplaceDomain } from "../../shared/settings/sites";
import { secureScheme } from "../../shared/settings/url-parts";

interface Visit {
  userAgent: string;
  cookie: string;
  /** Does the browser accept cookies at all? */
  cookieEnabled: boolean;
  hostname: string;
  search: string;
  href: string;
}

/**
 * Where a visit has to go first to get the marketplace's token: Safari, from iOS 13.4 on, withholds the
 * marketplace's cookies from pages of other sites. Undefined when the visitor can stay.
 */
export function jumpUrl(visit: Visit): string | undefined {
  const { userAgent, cookie, cookieEnabled, hostname, search, href } = visit;
  const hasToken = cookie.includes("_vndq_token_");
  // Without cookies the token would never arrive, and the visitor would be redirected for ever.
  if (userAgent.includes("OrvqApp") || hasToken || !cookieEnabled) return;
  if (hostname.endsWith(`.${marketplaceDomain}`)) return;

  const isPlainSafari = userAgent.includes("Safari") && !userAgent.includes("Chrome");
  const isForced = /(zvh_adlume|ios_skip_vndqpass)=true/.test(search);
  if (!isPlainSafari && !isForced) return;

  const version = /(?:iPhone|CPU)\s+OS\s+(\d+)_(\d+)/i.exec(userAgent);
  if (!version) return;
  const [major, minor] = [Number(version[1]), Number(version[2])];
  if (major > 13 || (major === 13 && minor >= 4)) {
    return `${secureScheme}//${jumpHost}/jump?target=${encodeURIComponent(href)}`;
  }
}
