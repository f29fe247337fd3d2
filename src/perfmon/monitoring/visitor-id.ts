import { readCookie } from "../../shared/cookies";
import { attempt } from "../../shared/guarded";
import { randomUuid } from "../../shared/values/random-ids";

const maxAgeSeconds = 180 * 24 * 60 * 60;

/** The visitor's id, stored in a cookie; a new one for each page where cookies are refused. */
export function visitorId(cookieName: string) {
  const stored = attempt(() => readCookie(cookieName));
  if (stored) return stored;
  const id = randomUuid();
  // Without a path, unlike `writeCookie`: the cookie belongs to the page's own directory.
  attempt(() => {
    document.cookie = `${cookieName}=${id}; max-age=${maxAgeSeconds}`;
  });
  return id;
}
