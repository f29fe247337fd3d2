import { toLocalHosts } from "../../build/local-hosts.ts";
import { sessionCookie } from "../gateway/visitor.ts";
import type { Marketplace } from "../marketplace.ts";
import type { Call } from "../service.ts";

/** The cookies that sign a visitor in on the whole site of the asked host; without a nick, out again. */
export function sessionCookies({ url }: Call, { localNames, port }: Marketplace, nick = "") {
  const site = url.hostname.split(".").slice(-2).join(".");
  const rest = `Path=/;Domain=${localNames ? toLocalHosts(site, port) : site};Max-Age=${nick ? 604800 : 0}`;
  const name = encodeURIComponent(nick);
  // Pages read the name from the older cookies, which hold it in an encoding of their own.
  const escaped = escape(nick).replace(/%u/g, "\\u");
  return [
    `${sessionCookie}=${name};HttpOnly;${rest}`,
    `_w_vndq_nick=${name};${rest}`,
    `_nk_=${escaped};${rest}`,
    `tracknick=${escaped};${rest}`,
  ];
}
