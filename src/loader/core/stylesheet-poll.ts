import { webkit } from "./browser-flags";

/** Watches a link for its style sheet, where load events can't be trusted. */
export function pollCss(link: HTMLLinkElement, callback: (this: HTMLLinkElement) => void) {
  if (isCssLoaded(link)) callback.call(link);
  else setTimeout(pollCss, 30, link, callback);
}

export function isCssLoaded(link: HTMLLinkElement) {
  try {
    return !!(webkit ? link.sheet : link.sheet!.cssRules);
  } catch (error) {
    // A sheet of another origin keeps its rules to itself, but only once it is there. The error is named
    // SecurityError, and in older browsers NS_ERROR_DOM_SECURITY_ERR.
    return /security/i.test((error as Error).name);
  }
}
