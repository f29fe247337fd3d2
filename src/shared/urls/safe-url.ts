const scriptSchemes = /^(javascript|vbscript|data|blob):/i;

/**
 * False for a URL that would run a script when followed or framed. Web URLs, relative ones and app schemes pass.
 * Every URL from data goes through this before it becomes a navigation, a link or a frame.
 */
export function isSafeUrl(url: unknown): url is string {
  // Browsers skip leading blanks and control characters, and tabs and line breaks anywhere.
  return typeof url === "string" && !scriptSchemes.test(url.replace(/[\0- ]/g, ""));
}

/** The URL if it is safe to follow, else undefined. */
export const safeUrl = (url: unknown) => (isSafeUrl(url) ? url : undefined);

/** Goes to a URL from data; false, and no move, when it isn't safe. */
export function navigate(url: unknown, { replace = false } = {}) {
  if (!isSafeUrl(url)) return false;
  if (replace) location.replace(url);
  else location.href = url;
  return true;
}
