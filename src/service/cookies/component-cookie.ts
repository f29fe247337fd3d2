/*
 * Reads and writes cookies in the mini-app engine, the native engine or a browser. `get` returns a
 * promise everywhere, because the mini-app engine answers through callbacks; the other two supply
 * a cookie string that `parse` splits. `set` reports no result. Values pass through without
 * encoding or decoding, so that is up to the caller.
 */
import { engineModule } from "../../platform/hosts/native-engine";
import { cookieText } from "../../shared/cookies";
import { attempt } from "../../shared/guarded";
import { inMiniAppEngine, inNativeEngine } from "../../shared/runtime";

interface ComponentCookie {
  name?: string;
  /** Written without encoding. */
  value?: string;
  domain?: string;
  path?: string;
  /** In seconds. */
  maxAge?: number;
  /** A date string. */
  expires?: string;
  secure?: boolean;
}

type Cookies = Record<string, string>;

interface ReadResponse {
  value?: Cookies;
  data?: Cookies;
}

interface EngineCookies {
  get(): string;
  setObject(cookie: ComponentCookie): void;
  /** These two work in the mini-app engine. */
  read(
    page: { url: string },
    onSuccess: (response: ReadResponse) => void,
    onFailure: (reason: unknown) => void,
  ): void;
  write(cookie: Record<string, string | undefined>): void;
}

const engine = () => engineModule<EngineCookies>("cookie");

/** One cookie's value as stored, or all cookies by their names. */
export function get(): Promise<Cookies>;
export function get(name: string | undefined, url?: string): Promise<string | undefined>;
export async function get(name?: string, url = ""): Promise<Cookies | string | undefined> {
  if (inMiniAppEngine) {
    const { value, data } = await new Promise<ReadResponse>((resolve, reject) => {
      // The engine's callbacks settle the promise, so a failed read rejects `get` with the
      // engine's reason.
      engine().read({ url }, resolve, reject);
    });
    // `data` wins when the engine sends both.
    const cookies = data ?? value ?? {};
    // A missing cookie is "" here, but undefined in the other two environments.
    return name ? cookies[name] || "" : cookies;
  }
  const cookies = parse(inNativeEngine ? engine().get() : cookieText());
  return name ? cookies[name] : cookies;
}

export function set(cookie: ComponentCookie) {
  const { name, value, domain, path, maxAge, expires, secure } = cookie;
  if (!name) return;
  // This engine takes the cookie as a key of its own beside the domain, and gets no path, lifetime
  // or `secure`.
  if (inMiniAppEngine) engine().write({ [name]: value, domain: domain || location.hostname });
  else if (inNativeEngine) engine().setObject(cookie);
  else {
    const attributes = Object.entries({ path, domain, "max-age": maxAge, expires })
      .filter(([, setting]) => setting)
      .map(([attribute, setting]) => `${attribute}=${setting}`);
    if (secure === true) attributes.push("secure");
    // A sandboxed document throws on access to its cookies; the caller should not fail for that.
    attempt(() => {
      document.cookie = `${name}=${value}; ${attributes.join("; ")}`;
    });
  }
}

function parse(cookieString: string) {
  const cookies: Cookies = {};
  for (const pair of cookieString.split("; ")) {
    // Only the first "=" separates, so "b=x=y" gives "x=y" for b. A part without "=" is skipped,
    // and of two equal names the later wins.
    const at = pair.indexOf("=");
    if (at >= 0) cookies[pair.slice(0, at)] = pair.slice(at + 1);
  }
  return cookies;
}
