import { readCookie } from "../../shared/cookies";

const halfAYear = 15_552_000;

/** A random id such as 0b9c5a1e-7d42-4c0f-9a3b-5e8f1d6c2a70. The time in it keeps browsers with poor chance apart. */
export function createId() {
  let time = Date.now() + performance.now();
  return "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx".replace(/[xy]/g, (place) => {
    const digit = Math.floor(time + Math.random() * 16) % 16;
    time = Math.floor(time / 16);
    return (place === "x" ? digit : (digit & 3) | 8).toString(16);
  });
}

/** The visitor's id, kept in a cookie; a new one for each page where there are no cookies. */
export function visitorId(cookie: string) {
  try {
    const known = readCookie(cookie);
    if (known) return known;
  } catch {
    // a page that may not read cookies
  }
  const id = createId();
  try {
    document.cookie = `${cookie}=${id}; max-age=${halfAYear}`;
  } catch {
    // nor write them
  }
  return id;
}
