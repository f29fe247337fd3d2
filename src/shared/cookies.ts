import { attempt } from "./guarded";
import { decodeSafely } from "./urls/query";

interface CookieAttributes {
  path?: string;
  domain?: string;
  /** In seconds, as the attribute is. */
  maxAge?: number;
  expires?: Date;
  secure?: boolean;
  sameSite?: string;
}

/** All cookies; "" where they are refused, since a sandboxed frame even throws. */
export const cookieText = () => attempt(() => document.cookie) || "";

/** The cookie's value as stored; undefined when there is no such cookie. */
export function readCookie(name: string): string | undefined {
  for (const pair of cookieText().split("; ")) {
    if (pair.startsWith(`${name}=`)) return pair.slice(name.length + 1);
  }
  return undefined;
}

/** The cookie's value URI-decoded; one that can't be decoded as it stands. */
export function readDecodedCookie(name: string): string | undefined {
  const value = readCookie(name);
  return value && decodeSafely(value);
}

/** Writes the value as it stands; a browser that refuses the cookie does so silently. */
export function writeCookie(name: string, value: string, attributes: CookieAttributes = {}) {
  const { path = "/", domain, maxAge, expires, secure, sameSite } = attributes;
  let cookie = `${name}=${value};path=${path}`;
  if (domain) cookie += `;domain=${domain}`;
  if (maxAge !== undefined) cookie += `;max-age=${maxAge}`;
  if (expires) cookie += `;expires=${expires.toUTCString()}`;
  if (sameSite) cookie += `;SameSite=${sameSite}`;
  if (secure) cookie += ";Secure";
  attempt(() => {
    document.cookie = cookie;
  });
}

export function eraseCookie(name: string, { path, domain }: Pick<CookieAttributes, "path" | "domain"> = {}) {
  writeCookie(name, "", { path, domain, maxAge: 0 });
}
