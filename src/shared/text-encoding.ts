const surrogates = /[\uD800-\uDBFF][\uDC00-\uDFFF]|[\uD800-\uDFFF]/g;

/** URI-encodes any text. Half of a surrogate pair, as cutting a text leaves it, becomes U+FFFD. */
export function encodeText(text: unknown) {
  const whole = String(text);
  try {
    return encodeURIComponent(whole);
  } catch {
    return encodeURIComponent(whole.replace(surrogates, (found) => (found.length === 2 ? found : "\uFFFD")));
  }
}
