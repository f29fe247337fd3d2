import { adExchangeDomain, videoPlayerHosts } from "../../shared/settings/analytics";
import { quietly } from "./logger";

interface CookieOptions {
  /** "session", a number of days, or a date; without it the cookie stays for years. */
  expires?: "session" | number | Date;
  path?: string;
  domain?: string;
  SameSite?: string;
}

/** A cookie's value as it stands; one without a value counts as missing. */
export const getCookie = (name: string) => cookieIn(allCookies(), name);

/** Reading them makes the browser ask another process, so it is done no more often than needed. */
const allCookies = () => quietly(() => document.cookie) || "";

function cookieIn(cookies: string, name: string) {
  const start = `${name}=`;
  const found = cookies.split(/;\s*/).find((pair) => pair.startsWith(start) && pair.length > start.length);
  return found ? found.slice(start.length) : "";
}

/**
 * Keeps a cookie for the widest part of the host's domain that the browser allows. An older cookie of that name
 * may hide that a write was refused, so only the new value counts as written.
 */
export function setCookie(
  name: string,
  value: string,
  { expires, path = "/", domain, SameSite }: CookieOptions = {},
  host = location.hostname,
) {
  const end = expiry(expires);
  const isErasing = !value || (!!end && end.getTime() <= Date.now());
  const start = `${name}=${value}${end ? `; expires=${end.toUTCString()}` : ""}; path=${path}`;
  quietly(() => {
    for (const part of domain ? [domain] : domainsOf(host)) {
      const text = part ? `${start}; domain=${part}` : start;
      document.cookie = text;
      // A second write, as pages without encryption can't set the secure form.
      if (SameSite && Number(/Chrome\/(\d+)/.exec(navigator.userAgent)?.[1]) >= 8) {
        document.cookie = `${text}; SameSite=${SameSite}; Secure`;
      }
      if (!isErasing && getCookie(name) === value) return;
    }
  });
}

/** From the last two labels up to the whole host, and at last the host alone, without its subdomains. */
function domainsOf(host: string): (string | undefined)[] {
  const labels = host.split(".");
  const domains = labels.map((_, first) => labels.slice(first).join("."));
  return [...domains.slice(0, Math.max(1, labels.length - 1)).reverse(), undefined];
}

function expiry(expires: CookieOptions["expires"]) {
  if (expires === "session") return undefined;
  if (expires instanceof Date) return expires;
  const days = expires ?? 365 * (videoPlayerHosts.includes(location.host) ? 1 : 20);
  return new Date(Date.now() + days * 24 * 60 * 60 * 1000);
}

/** What page views and records tell of the visitor. */
export function getData() {
  const cookies = allCookies();
  const isAdExchange = location.hostname.endsWith(adExchangeDomain);
  return {
    tracknick: cookieIn(cookies, "tracknick"),
    thw: cookieIn(cookies, "thw"),
    cna: cookieIn(cookies, "cna"),
    cnaui: isAdExchange ? cookieIn(cookies, "cnaui") : "",
  };
}

/** The region that the mall's visitor has chosen. */
export const getHng = () => encodeURIComponent(getCookie("hng"));
