import { readDecodedCookie, writeCookie } from "../../../shared/cookies";
import { attempt } from "../../../shared/guarded";
import { encodeText } from "../../../shared/values/text-encoding";

const defaultDays = 180;
const dayMs = 24 * 60 * 60_000;

/** "" without the cookie, and in frames that may have none. */
export const getConsoleCookie = (name: string) => attempt(() => readDecodedCookie(name)) ?? "";

/** For the whole site by default. With 0 days, the cookie ends with the browser. */
export function setConsoleCookie(
  name: string,
  value: string,
  options: { domain?: string; path?: string; days?: number } = {},
) {
  const { domain = cookieDomain(location.hostname), path, days = defaultDays } = options;
  writeCookie(name, encodeText(value), {
    domain,
    path,
    expires: days ? new Date(Date.now() + days * dayMs) : undefined,
  });
}

export function cookieDomain(hostname: string) {
  const labels = hostname.split(".");
  return labels.length < 3 || /^[\d.]+$/.test(hostname) ? hostname : `.${labels.slice(-2).join(".")}`;
}
