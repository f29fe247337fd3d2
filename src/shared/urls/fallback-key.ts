/**
 * The key under which a fallback file lies on the CDN: the Base64 form of the string, character
 * by character. The files' names rely on it, "/" and "+" included.
 */
export function fallbackKey(text: string) {
  try {
    return btoa(text);
  } catch {
    console.error("The string to be encoded contains characters outside of the Latin1 range.");
    return btoa(unescape(encodeURIComponent(text)));
  }
}

const leadsElsewhere = /[?#\\\t\n\r]|(^|\/)(\.|%2e){1,2}(\/|$)/i;

/**
 * A value for the path of a fallback file. Ordinary values stay unchanged, as the files' names rely on it;
 * one that would lead to another file is encoded as a whole.
 */
export function pathValue(value: string) {
  if (!leadsElsewhere.test(value)) return value;
  // Browsers take "%2E%2E" for ".." too; only a second encoding makes it a name.
  return encodeURIComponent(value).replace(/^\.{1,2}$/, (dots) => dots.replace(/\./g, "%252E"));
}
