// For text and data that become part of a document.

export const escapeHtml = (text: string) =>
  text.replace(/&/g, "&amp;").replace(/</g, "&lt;").replace(/"/g, "&quot;");

const unicodeEscape = (character: string) => `\\u${character.charCodeAt(0).toString(16).padStart(4, "0")}`;

/** A value as JSON that can stand inside a script element. */
export const inlineJson = (value: unknown) =>
  // "<" could end the element; older browsers take the other two for ends of lines.
  JSON.stringify(value).replace(/[<\u2028\u2029]/g, unicodeEscape);
