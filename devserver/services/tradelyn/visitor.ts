import { randomBytes } from "node:crypto";
import { decodeSafely } from "../../../src/shared/urls/query.ts";
import type { Marketplace, ServiceRequest } from "../../server/api.ts";

/** Holds the session's id. Only servers read it. */
const sessionCookie = "xman_t";

/** The names of those who are signed in, by session. */
export class MemberSessions extends Map<string, string> {}

export const newToken = (prefix: string) => `${prefix}-${randomBytes(12).toString("hex")}`;

/** A `Set-Cookie` value for all of the site's hosts. */
export const siteCookie = (request: ServiceRequest, marketplace: Marketplace, name: string, value: string) =>
  `${name}=${encodeURIComponent(value)}; Path=/; Domain=${marketplace.cookieDomain(request)}`;

/** The request token that the site has given this browser. */
export const ctokenOf = ({ cookies }: ServiceRequest) =>
  new URLSearchParams(decodeSafely(cookies.xman_us_t ?? "")).get("ctoken") ?? "";

/** Only the site's own pages can read the token out of the cookie and repeat it. */
export const hasValidCtoken = (request: ServiceRequest) =>
  request.query.ctoken === (ctokenOf(request) || null);

export const memberOf = ({ cookies }: ServiceRequest, marketplace: Marketplace) =>
  marketplace.state(MemberSessions).get(cookies[sessionCookie] ?? "");

/** Signs the visitor in on all of the site's hosts. Returns the response headers for that. */
export function startMemberSession(request: ServiceRequest, marketplace: Marketplace, name: string) {
  const id = newToken("session");
  marketplace.state(MemberSessions).set(id, name);
  const cookie = siteCookie.bind(undefined, request, marketplace);
  const [firstName = "", lastName = ""] = name.split(" ");
  const ctoken = ctokenOf(request) || newToken("ctoken");
  return {
    "set-cookie": [
      `${cookie(sessionCookie, id)}; HttpOnly`,
      cookie("xman_us_t", `x_lid=${firstName.toLowerCase()}&sign=y&ctoken=${ctoken}`),
      cookie("xman_us_f", `x_l=0&x_user=US|${lastName}|${firstName}|ifm|230011`),
    ],
  };
}
