/** A random string of digits and lower-case letters. */
export function randomString(length: number) {
  let text = "";
  // A page's test may make Math.random always return 0, which has no digits behind the point.
  while (text.length < length) text += Math.random().toString(36).slice(2) || 0;
  return text.slice(0, length);
}

/** A random integer from `min` to `max`, both included. */
export function randomInt(min: number, max: number) {
  return min + Math.floor(Math.random() * (max - min + 1));
}

/** A random id such as 0b9c5a1e-7d42-4c0f-9a3b-5e8f1d6c2a70. The time in it keeps browsers with poor randomness apart. */
export function randomUuid() {
  let time = Date.now() + (typeof performance === "undefined" ? 0 : performance.now());
  return "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx".replace(/[xy]/g, (place) => {
    const digit = Math.floor(time + Math.random() * 16) % 16;
    time = Math.floor(time / 16);
    return (place === "x" ? digit : (digit & 3) | 8).toString(16);
  });
}

// The gaps in the alphabet and the second "T" are part of the tokens' form.
const tokenCharacters = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXTZabcdefghiklmnopqrstuvwxy";

/** Twenty random digits and letters, by which a collector tells one visit of a page from another. */
export const randomToken = () =>
  Array.from({ length: 20 }, () => tokenCharacters[randomInt(0, tokenCharacters.length - 1)]).join("");
