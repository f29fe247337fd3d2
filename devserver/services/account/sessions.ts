import { randomUUID } from "node:crypto";
import type { Marketplace, ServiceRequest } from "../../server/api.ts";
import { sessionExpired } from "../gateway/api.ts";

/** Holds the session's id. Only servers read it. */
const sessionCookie = "_session_";
const sessionMaxAgeSeconds = 7 * 86_400;

type Visitor = Pick<ServiceRequest, "cookies">;

export type SessionHeaders = ReturnType<typeof cookieHeaders>;

/** Who is signed in. To let all sessions expire behind the pages' back: `marketplace.state(Sessions).clear()`. */
export class Sessions extends Map<string, { nick: string }> {}

/** The visitor's nick, if signed in. */
export function nickOf({ cookies }: Visitor, marketplace: Marketplace) {
  return marketplace.state(Sessions).get(cookies[sessionCookie] ?? "")?.nick;
}

/** The visitor's nick, for a gateway API that refuses all who are not signed in. */
export function requireNick(visitor: Visitor, marketplace: Marketplace) {
  const nick = nickOf(visitor, marketplace);
  if (!nick) throw sessionExpired();
  return nick;
}

/** Signs the visitor in on the whole site that the request went to. Returns the response headers for that. */
export function startSession(request: ServiceRequest, marketplace: Marketplace, nick: string) {
  const id = randomUUID();
  marketplace.state(Sessions).set(id, { nick });
  return cookieHeaders(marketplace.cookieDomain(request), id, nick);
}

/** The id of the session that headers of `startSession` begin; "" for those of `endSession`. */
export const sessionIdIn = (headers: SessionHeaders) =>
  /=([^;]*)/.exec(headers["set-cookie"][0] ?? "")?.[1] ?? "";

/** Gives the request's site the cookies of a session, by default the visitor's own; deletes them if it has ended. */
export function copySession(
  request: ServiceRequest,
  marketplace: Marketplace,
  id = request.cookies[sessionCookie] ?? "",
) {
  const session = marketplace.state(Sessions).get(id);
  return cookieHeaders(marketplace.cookieDomain(request), session && id, session?.nick);
}

export function endSession(request: ServiceRequest, marketplace: Marketplace) {
  marketplace.state(Sessions).delete(request.cookies[sessionCookie] ?? "");
  return cookieHeaders(marketplace.cookieDomain(request));
}

/** Without an id, they delete the cookies. */
function cookieHeaders(domain: string, id = "", nick = "") {
  // The two older cookies hold the nick with \u escapes.
  const escapedNick = escape(nick).replace(/%u/g, "\\u");
  const cookies = [
    `${sessionCookie}=${id};HttpOnly`,
    `_w_vndq_nick=${encodeURIComponent(nick)}`,
    `_nk_=${escapedNick}`,
    `tracknick=${escapedNick}`,
    "_l_g_=Ug%3D%3D",
  ];
  const attributes = `Path=/;Domain=${domain};Max-Age=${id ? sessionMaxAgeSeconds : 0}`;
  return { "set-cookie": cookies.map((cookie) => `${cookie};${attributes}`) };
}
