import { asRecord } from "../../shared/values/objects";
import type { BrowserFlags } from "./browser-flags";

const pollIntervalMs = 30;

export interface CssPoller {
  /** Watches a link for its style sheet, where load events can't be trusted. */
  pollCss(link: HTMLLinkElement, onLoad: (this: HTMLLinkElement) => void): void;
  isCssLoaded(link: Pick<HTMLLinkElement, "sheet">): boolean;
}

export function createCssPoller({ webkit }: BrowserFlags): CssPoller {
  const isCssLoaded: CssPoller["isCssLoaded"] = (link) => {
    try {
      return !!(webkit ? link.sheet : asRecord(link.sheet).cssRules);
    } catch (error) {
      // A cross-origin sheet hides its rules, but only once it has loaded. The error is named SecurityError, and
      // in older browsers NS_ERROR_DOM_SECURITY_ERR.
      return /security/i.test(`${asRecord(error).name}`);
    }
  };
  const pollCss: CssPoller["pollCss"] = (link, onLoad) => {
    if (isCssLoaded(link)) onLoad.call(link);
    else setTimeout(pollCss, pollIntervalMs, link, onLoad);
  };
  return { pollCss, isCssLoaded };
}
