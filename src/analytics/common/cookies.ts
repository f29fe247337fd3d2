import { adExchangeDomain, videoPlayerHosts } from "../../shared/settings/analytics";
import { quietly } from "./quietly";

const dayMs = 24 * 60 * 60 * 1000;
const defaultLifetimeDays = 20 * 365;
const videoPlayerLifetimeDays = 365;
const minSameSiteChrome = 8;

interface CookieOptions {
  /** "session", a number of days, or a date; by default the cookie lasts for years. */
  expires?: "session" | number | Date;
  path?: string;
  domain?: string;
  SameSite?: string;
}

/** A cookie's raw value; one without a value counts as missing. */
export const getCookie = (name: string) => cookieIn(allCookies(), name);

/** Reading them makes the browser ask another process, so it is done no more often than needed. */
const allCookies = () => quietly(() => document.cookie) || "";

function cookieIn(cookies: string, name: string) {
  const start = `${name}=`;
  const found = cookies.split(/;\s*/).find((pair) => pair.startsWith(start) && pair.length > start.length);
  return found ? found.slice(start.length) : "";
}

/**
 * Sets a cookie for the widest part of the host's domain that the browser allows. An older cookie of that name
 * may hide that a write was refused, so only the new value counts as written.
 */
export function setCookie(
  name: string,
  value: string,
  { expires, path = "/", domain, SameSite }: CookieOptions = {},
  host = location.hostname,
) {
  const expiry = expiryDate(expires);
  const isErasing = !value || (!!expiry && expiry.getTime() <= Date.now());
  const start = `${name}=${value}${expiry ? `; expires=${expiry.toUTCString()}` : ""}; path=${path}`;
  quietly(() => {
    for (const part of domain ? [domain] : domainsOf(host)) {
      const cookie = part ? `${start}; domain=${part}` : start;
      document.cookie = cookie;
      // A second write, as pages on plain HTTP can't set the secure form.
      if (SameSite && Number(/Chrome\/(\d+)/.exec(navigator.userAgent)?.[1]) >= minSameSiteChrome) {
        document.cookie = `${cookie}; SameSite=${SameSite}; Secure`;
      }
      if (!isErasing && getCookie(name) === value) return;
    }
  });
}

/** From the last two labels up to the whole host, and finally a host-only cookie. */
function domainsOf(host: string): (string | undefined)[] {
  const labels = host.split(".");
  const domains = labels.map((_, first) => labels.slice(first).join("."));
  return [...domains.slice(0, Math.max(1, labels.length - 1)).reverse(), undefined];
}

function expiryDate(expires: CookieOptions["expires"]) {
  if (expires === "session") return undefined;
  if (expires instanceof Date) return expires;
  const days =
    expires ?? (videoPlayerHosts.includes(location.host) ? videoPlayerLifetimeDays : defaultLifetimeDays);
  return new Date(Date.now() + days * dayMs);
}

/** The cookies that page views and records carry. */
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
