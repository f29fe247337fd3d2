import { readCookie } from "../../shared/cookies";
import { randomUuid } from "../../shared/random-ids";

const halfAYear = 15_552_000;

/** The visitor's id, kept in a cookie; a new one for each page where there are no cookies. */
export function visitorId(cookie: string) {
  try {
    const known = readCookie(cookie);
    if (known) return known;
  } catch {
    // a page that may not read cookies
  }
  const id = randomUuid();
  try {
    document.cookie = `${cookie}=${id}; max-age=${halfAYear}`;
  } catch {
    // nor write them
  }
  return id;
}
