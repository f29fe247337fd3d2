import { readCookie } from "../../shared/cookies";
import { decodeSafely } from "../../shared/urls/query";

/** A cookie's value, decoded and without the quotes around it; undefined when there is no such cookie. */
export function get(name: string) {
  const value = readCookie(name);
  return value && decodeSafely(value.replace(/^"(.*)"$/, "$1"));
}
