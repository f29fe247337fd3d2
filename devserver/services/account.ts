/*
 * Answers the sign-in hosts, and leaves other requests to other services by returning nothing. Two
 * forms, full and small, post to signIn, which sets session cookies and hands over to goBack;
 * signing out takes the same way with cookies made without a nick. goBack then redirects to the
 * address in the query if it belongs to an own site, and otherwise shows a short text.
 */
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { fromLocalHost } from "../../build/local-hosts.ts";
import { root } from "../../build/paths.ts";
import { smallSignInHost } from "../../src/shared/settings/account.ts";
import {
  globalMallDomain,
  mallDomain,
  marketplaceDomain,
  marketplaceTestDomain,
} from "../../src/shared/settings/sites.ts";
import { sessionCookies } from "../account/session.ts";
import type { Marketplace } from "../marketplace.ts";
import type { Answer, Call, Service } from "../service.ts";

const ownSites = [marketplaceDomain, marketplaceTestDomain, mallDomain, globalMallDomain];

/** The account service: signs visitors in and out and leads them back to where they came from. */
export const service: Service = {
  hosts: ["*"],
  async handle(call, marketplace) {
    const { hostname, pathname } = call.url;
    if (hostname === smallSignInHost) {
      if (pathname === "/littleLogin/littleLogin.htm") return page("small-login");
      return pathname === "/littleLogin/sign-in" ? signIn(call, marketplace) : undefined;
    }
    // Hosts such as login.m.… or h5.wapa.… give "login" or "h5"; any other leaves host undefined,
    // so the request falls through below.
    const [, host] = /^(login|h5)\.(m|wapa|waptest)\./.exec(hostname) ?? [];
    if (host === "h5" && /^\/(other|src)\/log(in|out)end\.html$/.test(pathname)) return page("end");
    if (host !== "login") return undefined;
    if (pathname === "/logout.htm") return goBack(call, sessionCookies(call, marketplace));
    if (pathname === "/login.htm") return call.method === "POST" ? signIn(call, marketplace) : page("login");
  },
};

/** Anyone who has a name and a password gets in. */
function signIn(call: Call, marketplace: Marketplace): Answer {
  const form = new URLSearchParams(call.body);
  const nick = form.get("nick")?.trim();
  // The nick is trimmed first, so one of spaces alone counts as missing.
  if (nick && form.get("password")) return goBack(call, sessionCookies(call, marketplace, nick));
  const { search } = call.url;
  // A location of only a query keeps the path, and 303 makes the browser ask with GET, which on
  // /login.htm brings the form again. "?a=1" becomes "?a=1&refused=1", so the way back isn't lost.
  return { status: 303, headers: { location: `${search}${search ? "&" : "?"}refused=1` } };
}

/** To a page of the group's own sites; anything else that the address names is not gone to. */
function goBack({ url }: Call, cookies: string[]): Answer {
  // A missing parameter becomes an empty string, which cannot be parsed, so no target remains and
  // the text is shown.
  const wanted = url.searchParams.get("redirectURL") ?? "";
  const target = URL.canParse(wanted) ? new URL(wanted) : undefined;
  const host = target && fromLocalHost(target.host);
  const isOwn =
    /^https?:$/.test(target?.protocol ?? "") && ownSites.some((site) => `.${host}`.endsWith(`.${site}`));
  const headers = { "set-cookie": cookies };
  if (isOwn) return { status: 303, headers: { ...headers, location: wanted } };
  return { type: "text", body: "好了。", headers };
}

const page = async (name: string): Promise<Answer> => ({
  type: "html",
  body: await readFile(join(root, "devserver", "account", "pages", `${name}.html`), "utf8"),
});
