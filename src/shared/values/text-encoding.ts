/** URI-encodes any string. Half of a surrogate pair, as cutting a string leaves it, becomes U+FFFD. */
export const encodeText = (text: unknown) =>
  // With the flag "u" whole pairs are one character, so the pattern finds only halves.
  encodeURIComponent(String(text).replace(/[\uD800-\uDFFF]/gu, "\uFFFD"));
