/** URI-encodes any text. Half of a surrogate pair, as cutting a text leaves it, becomes U+FFFD. */
export const encodeText = (text: unknown) =>
  // With the flag "u" whole pairs are one character, so the pattern finds only halves.
  encodeURIComponent(String(text).replace(/[\uD800-\uDFFF]/gu, "\uFFFD"));
