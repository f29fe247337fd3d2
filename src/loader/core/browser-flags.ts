const { userAgent } = navigator;

/** The number that follows a word in the user agent; only its first point counts. */
function version(word: RegExp) {
  const [, digits = ""] = word.exec(userAgent) || [];
  return Number(digits.replace(/^(\d*\.)|\./g, "$1")) || undefined;
}

// Versions of the browser's engine. What a browser isn't stays unset, so that every comparison with it is false.
export const webkit = version(/(?:Web[Kk]it|^(?!.*Web[Kk]it).*Safari)\/?([\d.]*)/);
export const gecko = userAgent.includes("Gecko") ? version(/rv:([\d.]*)/) || 0.1 : undefined;
export const ie = version(/(?:MSIE |Trident.*rv[: ])([\d.]*)/);
export const ieMode: number | undefined = ie && ((document as any).documentMode || ie);
export const trident = version(/Trident\/([\d.]*)/) || (ie && 1);
