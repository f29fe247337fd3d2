/*
 * Reads, writes and expires cookies through `document.cookie`. Reading scans the whole cookie text
 * for a decoded name, then passes the value, or undefined when there is none, through the caller's
 * converter if one is given. Writing builds one assignment string, and removal is a write with a
 * past date. An empty name throws on all three paths.
 */
import { cookieText } from "../../shared/cookies";
import { attempt } from "../../shared/guarded";
import { encodeText } from "../../shared/values/text-encoding";

type Converter<Result> = (value: string | undefined) => Result;

interface WriteOptions {
  /** A date, or a number of days from now. */
  expires?: Date | number;
  domain?: string;
  path?: string;
  secure?: boolean;
  /** Write the value without encoding it. */
  raw?: boolean;
}

function checkName(name: string) {
  if (typeof name !== "string" || !name) throw new TypeError("Cookie name must be a non-empty string");
}

/** Unlike `shared/cookies.ts`, as the site's servers expect: the last of a name counts, and a malformed one doesn't. */
function findCookie(name: string, raw: boolean | undefined) {
  let found: string | undefined;
  for (const piece of cookieText().split(/;\s/)) {
    // Only the first "=" parts name from value: "a=b=c" gives the key "a" and the value "b=c".
    const [key = "", ...rest] = piece.split("=");
    const value = rest.join("=");
    attempt(() => {
      if (decodeURIComponent(key) === name) found = raw ? value : decodeURIComponent(value);
    });
  }
  return found;
}

function get(name: string, options?: { raw?: boolean }): string | undefined;
function get<Result>(
  name: string,
  options: Converter<Result> | { raw?: boolean; converter: Converter<Result> },
): Result;
function get(
  name: string,
  options: Converter<unknown> | { raw?: boolean; converter?: Converter<unknown> } = {},
) {
  checkName(name);
  if (typeof options === "function") return options(findCookie(name, false));
  const value = findCookie(name, options.raw);
  return options.converter ? options.converter(value) : value;
}

function daysFromNow(days: number) {
  const date = new Date();
  // `setDate` rolls over month ends: 3 days from 30 January is day 33, which becomes 2 February.
  date.setDate(date.getDate() + days);
  return date;
}

/** Returns what it has assigned to `document.cookie`. */
function set(name: string, value: unknown, { expires, domain, path, secure, raw }: WriteOptions = {}) {
  checkName(name);
  // Zero counts as a number here, so it means "expires now", not a session cookie.
  const expiry = typeof expires === "number" ? daysFromNow(expires) : expires;
  let cookie = `${name}=${raw ? value : encodeText(value)}`;
  if (expiry) cookie += `; expires=${expiry.toUTCString()}`;
  if (domain) cookie += `; domain=${domain}`;
  if (path) cookie += `; path=${path}`;
  if (secure) cookie += "; secure";
  attempt(() => {
    document.cookie = cookie;
  });
  return cookie;
}

/**
 * The spread comes first so that a caller's `expires` can't override the past date. Domain and
 * path must be those the cookie was written with, or the browser leaves the old one in place.
 */
const remove = (name: string, options?: WriteOptions) => set(name, "", { ...options, expires: new Date(0) });

export const cookieCore = { get, set, remove };
